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
