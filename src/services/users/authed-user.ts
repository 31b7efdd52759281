import { type Permission } from '@/domain/permissions';
import { type ValueOf } from '@/domain/value-of';
import { type DeviceInfo } from '@/services/device/device-info';

/** The built-in kind from which an organisation's role derives. */
export const Origin = {
  Admin: 'admin',
  Auditor: 'auditor',
  Supervisor: 'supervisor',
} as const;
export type Origin = ValueOf<typeof Origin>;

export interface Resource {
  resource: string;
  permission: Permission[];
}

/** What an organisation allows the users who have this role. */
export interface UserRole {
  role: string;
  origin?: Origin;
  resources: Resource[];
}

export type ActionPermissions = Record<Permission, boolean>;

/** By resource, such as "issue-tracker:assignment:create-issue". What is missing is not allowed. */
export type PermissionsMap = { [resource: string]: ActionPermissions | undefined };

/**
 * The server's record of a user, kept exactly as received: members that the app doesn't know travel along, and none
 * gets a default.
 */
export interface ServerUser {
  userID: string;
  displayName: string;
  email: string;
  phoneNumber?: string;
  organizationID: string;
  /** The name of a `UserRole`. */
  role: string;
  photoURL?: string;
  /** May name a language that the app doesn't have. */
  language: string;
  downloadModes?: 'auto' | 'manual' | 'none';
  enableTips?: boolean;
  whatsappNumber?: string;
  whatsappAdvanceNotification?: boolean;
  /** The device that the server sends push messages to. */
  uuid?: string;
  deviceInfo?: Partial<DeviceInfo>;
  /** The devices that hold a session; that of the current one comes first. */
  loggedDevices?: { taveloApp?: { uuid?: string } }[];
}

export interface AuthedUser extends ServerUser {
  /** Missing between a login and the first fetch after it. */
  roleDetails?: UserRole & { permissionMap: PermissionsMap };
}
