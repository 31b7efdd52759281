import { type ValueOf } from './value-of';

/** The roles in an organisation. */
export const userRoles = {
  AUDITOR: 'auditor',
  SUPERVISOR: 'supervisor',
  ADMIN: 'admin',
  ACCOUNT_HOLDER: 'account_holder',
  SUPERADMIN: 'superadmin',
} as const;
export type UserRole = ValueOf<typeof userRoles>;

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
