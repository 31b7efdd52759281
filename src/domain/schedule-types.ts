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

/** How schedule lists are grouped. */
export const ActiveScheduleViewByEnum = {
  NONE: 'none',
  STATUS: 'status',
  LOCATION: 'location',
  SCHEDULE_TYPE: 'scheduleType',
} as const;
export type ActiveScheduleViewByEnum = ValueOf<typeof ActiveScheduleViewByEnum>;
