/*
 * Describes when audits are due at a site, the calendar form of such a schedule, the days off and
 * the log of changes. `SiteScheduleIndex` is the main record, and `SiteScheduleEvent` reuses most
 * of its fields under a few other names. The difference that matters most is `isRecurring`: the
 * index derives it from `type`, so `'custom'` gives `false` and other types `true`, while the
 * event takes it from its source. Rules that need the time use the one passed to the constructor,
 * which keeps the times of one record consistent.
 */
import { dayjs } from '@/domain/dates';
import { type ReminderPeriod, type RepeatingTypes } from '@/domain/records/enums/schedule-repetition';
import { type ScheduleTypes } from '@/domain/schedule-types';
import { type ValueOf } from '@/domain/value-of';

import { always, asBoolean, type FillRule, ifAbsent, ifLeftOut, or, unchanged } from './fill-rules';
import { type ActivityType } from './learner-activity';
import { record, without } from './record';
import { type SelfieSignature } from './report';
import {
  type ScheduleActivityEntityType,
  type ScheduleActivityOperation,
  type ScheduleActivitySideEffectType,
  type ScheduleActivitySourceType,
} from './schedule-activity';
import { dateOrNull, now, nowAsNumber, toDate } from './times';

/** What is no time counts as now. */
const validDateOrNull: FillRule<Date | null> = (given, filling) => {
  // The result may be an invalid `Date`, which is an object and passes a plain check for `null`;
  // hence the `NaN` test below.
  const date = dateOrNull(given, filling);
  // `null` stays `null`, but an invalid date is replaced by the current time, so `startAt` and
  // `endAt` never hold one.
  return date && Number.isNaN(date.getTime()) ? toDate(filling.now) : date;
};
/**
 * Replaces empty values before they can become `null`, which is what the cast relies on. This
 * includes 0: `createdAt: 0` gives the current time and not the beginning of the epoch.
 */
const validDateOrNow: FillRule<Date> = (given, filling) => validDateOrNull(given || filling.now, filling) as Date;

/**
 * Gives a text such as `2026-01-28`. It doesn't look at the schedule's own `timezone`, so near
 * midnight the day can differ from the one at the site.
 */
const today = (_: unknown, time: Date) => dayjs(time).format('YYYY-MM-DD');

/** The audits that are due at one site. Start and end time are minutes after midnight. */
export class SiteScheduleIndex extends record({
  scheduleID: or(''),
  organizationID: or(''),
  assignedAuditor: or(''),
  defaultIssueOwner: or(''),
  scheduleActivePeriod: unchanged(),
  questionnaireIndexID: or(''),
  auditors: or([]),
  questionnaires: or([]),
  siteID: or(''),
  departmentID: or(''),
  createdBy: or(''),
  updatedBy: or(''),
  disabled: asBoolean,
  signatures: or(0),
  emailTargets: or<string[]>([]),
  selfieSignatures: or<SelfieSignature[]>([]),
  type: or<ScheduleTypes>('daily'),
  isRecurring: always(({ type }: { type: ScheduleTypes }) => type !== 'custom'),
  startDate: ifLeftOut(today),
  endDate: or(''),
  hasDeadline: asBoolean,
  startTime: ifAbsent<number | null>(null),
  endTime: ifAbsent<number | null>(null),
  reminderTime: ifAbsent<number | null>(null),
  datesCustom: or({}),
  daysOfWeek: or([]),
  datesOfMonth: or([]),
  timezone: or(''),
  offsetTime: ifAbsent<number | null>(null),
  createdAt: validDateOrNow,
  updatedAt: validDateOrNow,
  startAt: validDateOrNull,
  endAt: validDateOrNull,
  withCalendarSync: or(false),
  googleCalendarEventID: or([]),
  firstScheduleStart: or(null),
  firstScheduleEnd: or(null),
  isAdhocOnly: or(false),
  repeatingType: or<RepeatingTypes>('indefinite'),
  occurenceNumber: or<number | null>(null),
  repeatingEndDate: or(null),
  datesCustomV2: or([]),
  allowAdhoc: or(false),
  hasStrictTime: or(false),
  enforceCheckIn: or(false),
  enforceCheckOut: or(false),
  auditType: or(''),
  reminderPeriod: or<ReminderPeriod>('minutes'),
}) {}

/** A schedule as an event of a calendar. */
export class SiteScheduleEvent extends record({
  ...without(
    SiteScheduleIndex.fields,
    'questionnaireIndexID',
    'siteID',
    'departmentID',
    'googleCalendarEventID',
    'auditType',
  ),
  scheduleActivePeriod: or(null),
  questionnaireIndexKey: or(''),
  siteKey: or(''),
  departmentKey: or(''),
  siteOwnerKey: or(''),
  isRecurring: asBoolean,
}) {}

/**
 * Groups the schedules of one day under its date, which is a text.
 */
export class ScheduleUserDaily extends record({
  date: or(''),
  schedules: or([]),
}) {}

/** Who calibrated a site. */
export class SiteCalibration extends record({
  organizationID: or(''),
  siteID: or(''),
  userID: or(''),
  updatedAt: or(0),
  updatedBy: or(''),
}) {}

/** Whose off days a record holds. */
export const OffDaysType = {
  SITES: 'sites',
  ORGANIZATION: 'organization',
} as const;
export type OffDaysType = ValueOf<typeof OffDaysType>;

/**
 * `dates` is an object here but a list in `SiteOffdayMongo`, so the two can't be exchanged without
 * converting.
 */
export class SiteOffday extends record({
  dates: or({}),
  siteID: or(''),
  disabled: asBoolean,
  organization: or(''),
  updatedAt: or(now),
  updatedBy: or(''),
}) {}

/**
 * The keys after the spread replace those of `SiteOffday`. `organizationID` is read under its own
 * name: a source that has just `organization` ends up with an empty one. `updatedAt` falls back to
 * a number here, not to the value of `now`.
 */
export class SiteOffdayMongo extends record({
  ...without(SiteOffday.fields, 'organization'),
  dates: or([]),
  organizationID: or(''),
  updatedAt: or(nowAsNumber),
}) {}

/**
 * One entry of the log. `prevValue` and `newValue` fall back to `null`, so an entry without a
 * state before or after still has both properties. `sideEffectType` and `prevScheduleID` have no
 * default. An entry that doesn't name its operation counts as `'view'`, so a change has to be
 * stated by the caller.
 */
export class ScheduleActivity extends record({
  activityID: or(''),
  organizationID: or(''),
  userID: or(''),
  siteID: or(''),
  departmentID: or(''),
  questionnaireIndexID: or(''),
  type: or<ActivityType>('user'),
  operation: or<ScheduleActivityOperation>('view'),
  entityType: or<ScheduleActivityEntityType>('schedule'),
  entityID: or(''),
  prevValue: or(null),
  newValue: or(null),
  sourceType: or<ScheduleActivitySourceType>('web-admin'),
  sideEffectType: unchanged<ScheduleActivitySideEffectType>(),
  prevScheduleID: unchanged<string>(),
  timestamp: or(now),
  deviceInfo: unchanged(),
}) {}
