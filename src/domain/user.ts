import { type ValueOf } from './value-of';

/** What a user signs in with. */
export const AuthTypeEnum = {
  USERNAME: 'username',
  EMAIL: 'email',
} as const;
export type AuthTypeEnum = ValueOf<typeof AuthTypeEnum>;

export interface User {
  userID: string;
  displayName: string;
  organizationID: string;
  /** The name of one of the organisation's roles; "auditor" and the other built-in ones are in `userRoles`. */
  role: string;
  email?: string;
  username?: string;
  authType?: AuthTypeEnum;
  phoneNumber?: string;
  photoURL?: string;
  status?: string;
  prevStatus?: string;
  /** A locale code. */
  language?: string;
  /** How questionnaires for offline audits get on the phone; "none" is not chosen yet. */
  downloadModes?: 'auto' | 'manual' | 'none';
  enableTips?: boolean;
  whatsappNumber?: string;
  whatsappAdvanceNotification?: boolean;
  /** The phone on which the user is signed in. */
  uuid?: string;
  deviceInfo?: object | null;
  offDays?: unknown[];
  isOffdayToday?: boolean;
  createdAt?: string;
  createdBy?: string;
  updatedAt?: string;
  updatedBy?: string;
}
