/*
 * Builds the user records: the account in its several shapes, and around it access tokens, e-mail
 * wishes, hierarchy, enrolment, groups and days off. Most take a source object, but
 * `User_Firebase` takes its values by position, so the order of its table is part of its
 * interface. Some defaults come from another field: a `User_Firebase` made with the status
 * 'active' and no `prevStatus` has 'active' in both, and its `updatedBy` falls back to
 * `createdBy`. The form of a time differs between records, being a `Date` for accounts and
 * milliseconds for tokens.
 */
import { type BaseStatus } from '@/domain/records/enums/base-status';
import { type LMSUserRole } from '@/domain/records/enums/roles';
import { type AuthTypeEnum, type User as UserData } from '@/domain/user';
import { type ValueOf } from '@/domain/value-of';

import { asBoolean, ifAbsent, or, unchanged } from './fill-rules';
import { extend, type FieldsOf, positional, record, without } from './record';
import { dateOrNow, now, nowAsNumber } from './times';

/** The kinds of e-mail that a user gets. */
export const UserEmailTypeEnum = {
  RESET_PASSWORD: 'RESET_PASSWORD',
  USER_ACTIVATION: 'USER_ACTIVATION',
} as const;
/**
 * Has the name of the constant above, so that one import gives the values and the union of them.
 */
export type UserEmailTypeEnum = ValueOf<typeof UserEmailTypeEnum>;

export const AppTypeEnum = {
  TAVELO_APP: 'TAVELO_APP',
  TAVELO_LITE: 'TAVELO_LITE',
} as const;
export type AppTypeEnum = ValueOf<typeof AppTypeEnum>;

/**
 * The base that `User` extends, for places where an id and a name to show are enough.
 */
export class UserMinimal extends record({
  userID: or(''),
  displayName: or(''),
}) {}

/** Times are dates here, and texts in replies. */
export class User
  extends extend(UserMinimal, {
    organizationID: or(''),
    email: or(''),
    phoneNumber: or(''),
    role: or(''),
    photoURL: or(''),
    status: or('disabled'),
    prevStatus: or(({ status }: { status: string }) => status),
    language: or('en'),
    updatedAt: dateOrNow,
    updatedBy: or(''),
    createdAt: dateOrNow,
    createdBy: or(''),
    uuid: or(''),
    deviceInfo: or<object | null>(null),
    whatsappNumber: unchanged<string>(),
    whatsappAdvanceNotification: unchanged<boolean>(),
    enableTips: ifAbsent(true),
    downloadModes: or<'auto' | 'manual' | 'none'>('auto'),
    username: or(''),
    authType: or<AuthTypeEnum>('email'),
    offDays: or([]),
    isOffdayToday: or(false),
  })
  implements FieldsOf<UserData, 'createdAt' | 'updatedAt'> {}

/** `new User_Firebase(role, email, …)` */
export class User_Firebase extends positional({
  role: unchanged<string>(),
  email: unchanged<string>(),
  phoneNumber: unchanged<string>(),
  displayName: unchanged<string>(),
  organization: or(''),
  photoURL: or(''),
  status: unchanged<string>(),
  prevStatus: or(({ status }: { status?: string }) => status),
  createdBy: unchanged<string>(),
  language: or('en'),
  uuid: or(''),
  deviceInfo: or<object | null>(null),
  updatedAt: dateOrNow,
  updatedBy: or(({ createdBy }: { createdBy?: string }) => createdBy),
  createdAt: dateOrNow,
  authType: or<AuthTypeEnum>('email'),
  username: or(''),
}) {}

/**
 * `timestamp` is in milliseconds since the epoch, not a `Date` as in `User`, so it can be compared
 * as a plain number.
 */
export class UserAccessToken extends record({
  userID: or(''),
  organizationID: or(''),
  timestamp: or(nowAsNumber),
  token: or(''),
  disabled: asBoolean,
}) {}

/**
 * The ids have no default here, unlike in `UserAccessToken`: a missing one isn't replaced by ''.
 * The timestamp does have one, the time of filling in milliseconds, so a payload made without it
 * counts from that moment.
 */
export class UserAccessPayload extends record({
  userID: unchanged<string>(),
  organizationID: unchanged<string>(),
  timestamp: or(nowAsNumber),
}) {}

/** The e-mails that a user wants. */
export class UserConfig extends record({
  userID: or(''),
  organizationID: or(''),
  email: or(''),
  unsubscribeEmails: or(false),
  recapEmails: or(false),
}) {}

/** A user's place among the departments. */
export class UserHierarchy extends record({
  userID: or(''),
  departmentID: or(''),
  organizationID: or(''),
  children: or([]),
  parents: or([]),
}) {}

/**
 * `progress` is an object, empty for a user who has none recorded, so its keys can be read without
 * a check for null.
 */
export class UserOnboarding extends record({
  progress: or({}),
  userID: or(''),
  organizationID: or(''),
}) {}

/** A request to join an organisation. */
export class UserEnrollment extends record({
  organizationID: or(''),
  username: or(''),
  email: or(''),
  phoneNumber: or(''),
  requestedRole: or(''),
  status: or('pending'),
  comments: or(''),
  approvedBy: or(''),
  departmentID: or(''),
  createdAt: or(now),
  updatedAt: or(now),
}) {}

/** A user in the learning module. */
export class UserExtension extends record({
  lmsRole: or<LMSUserRole>('learner'),
  userID: or(''),
  custom_field_1: or(''),
  userGroupIDs: or<string[]>([]),
  lmsStatus: or<BaseStatus>('inactive'),
  verificationDate: or(0),
  lastLoginDate: or(0),
  organizationID: unchanged<string>(),
}) {}

/** Users who learn together. */
export class UserGroup extends record({
  groupID: or(''),
  organizationID: or(''),
  groupName: or(''),
  description: or(''),
  status: or<BaseStatus>('active'),
  userIDs: or<string[]>([]),
  courseIDs: or<string[]>([]),
  syllabusIDs: or<string[]>([]),
  createdAt: or(0),
  createdBy: or(''),
  updatedAt: or(0),
  updatedBy: or(''),
}) {}

/**
 * `dates` is an object by default and `updatedAt` a `Date`. `UserOffdayMongo` starts from this
 * table but changes both forms, so values can't simply be passed from one record to the other.
 */
export class UserOffday extends record({
  dates: or({}),
  userID: or(''),
  disabled: asBoolean,
  organization: or(''),
  updatedAt: or(now),
  updatedBy: or(''),
}) {}

/**
 * Entries after the spread replace those of the same name: `dates` defaults to a list and
 * `updatedAt` to milliseconds. Moving the spread to the end would bring back the object and the
 * `Date`. `organization` has to be left out by name, because `organizationID` is another key and
 * wouldn't replace it.
 */
export class UserOffdayMongo extends record({
  ...without(UserOffday.fields, 'organization'),
  dates: or([]),
  organizationID: or(''),
  updatedAt: or(nowAsNumber),
}) {}

/** How an organisation signs in with another provider. */
export class FederatedAuthentication extends record({
  domain: or(''),
  organizationID: or(''),
  tenantID: or(''),
  loginProtocol: or(''),
  loginProviderID: or(''),
}) {}
