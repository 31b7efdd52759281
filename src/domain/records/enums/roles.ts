import { type UserRole } from '@/domain/roles';
import { type ValueOf } from '@/domain/value-of';

/** From the highest role to the lowest. */
export const RoleOrder = ['superadmin', 'account_holder', 'admin', 'supervisor', 'auditor'] as const;

/** A role's place in `RoleOrder`: a lower level is a higher role. */
export const RoleLevel = {
  superadmin: 0,
  account_holder: 1,
  admin: 2,
  supervisor: 3,
  auditor: 4,
} as const satisfies Record<UserRole, number>;

/** A user's role at one site. */
export const UserSiteRole = {
  Supervisor: 'supervisor',
  Auditor: 'auditor',
} as const;
export type UserSiteRole = ValueOf<typeof UserSiteRole>;

/** The roles in the learning module. */
export const LMSUserRole = {
  SUPERADMIN: 'superadmin',
  ADMIN: 'admin',
  INSTRUCTOR: 'instructor',
  LEARNER: 'learner',
} as const;
export type LMSUserRole = ValueOf<typeof LMSUserRole>;
