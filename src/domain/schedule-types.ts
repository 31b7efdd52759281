import { type ValueOf } from './value-of';

/** The kinds of schedule rows. */
export const ScheduleDetailTypes = {
  ADHOC: 'adhoc',
  SCHEDULED: 'scheduled',
} as const;
export type ScheduleDetailTypes = ValueOf<typeof ScheduleDetailTypes>;

/** How a schedule repeats. */
export const ScheduleTypes = {
  NEVER: 'never',
  DAILY: 'daily',
  WEEKLY: 'weekly',
  MONTHLY: 'monthly',
  CUSTOM: 'custom',
} as const;
export type ScheduleTypes = ValueOf<typeof ScheduleTypes>;

/** How the repetition of a schedule ends. */
export const RepeatingTypes = {
  INDEFINITE: 'indefinite',
  OCCURENCES: 'occurences',
  SPECIFIC_DATE: 'specific_date',
} as const;
export type RepeatingTypes = ValueOf<typeof RepeatingTypes>;

export const ReminderPeriod = {
  MINUTES: 'minutes',
  HOURS: 'hours',
  DAYS: 'days',
  WEEKS: 'weeks',
  MONTHS: 'months',
} as const;
export type ReminderPeriod = ValueOf<typeof ReminderPeriod>;

/** How schedule lists are grouped. */
export const ActiveScheduleViewByEnum = {
  NONE: 'none',
  STATUS: 'status',
  LOCATION: 'location',
  SCHEDULE_TYPE: 'scheduleType',
} as const;
export type ActiveScheduleViewByEnum = ValueOf<typeof ActiveScheduleViewByEnum>;

/** Whose off days a record holds. */
export const OffDaysType = {
  SITES: 'sites',
  ORGANIZATION: 'organization',
} as const;
export type OffDaysType = ValueOf<typeof OffDaysType>;
