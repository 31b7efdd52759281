/*
 * Lists the fixed values that describe what happened to a schedule, where the change came from and
 * which schedules a request may ask for. Each object is paired with a type of the same name, so
 * that values and annotations can't drift apart. `ScheduleActivity` takes its field types from the
 * first four.
 */
import { type ValueOf } from '@/domain/value-of';

export const ScheduleActivityEntityType = {
  SCHEDULE: 'schedule',
} as const;
export type ScheduleActivityEntityType = ValueOf<typeof ScheduleActivityEntityType>;

/**
 * A record that names no source counts as `'web-admin'`.
 */
export const ScheduleActivitySourceType = {
  WEB_ADMIN: 'web-admin',
  BULK_UPLOAD: 'bulk-upload',
  BULK_EDIT: 'bulk-edit',
  SIDE_EFFECT: 'side-effect',
} as const;
export type ScheduleActivitySourceType = ValueOf<typeof ScheduleActivitySourceType>;

export const ScheduleActivityOperation = {
  VIEW: 'view',
  CREATED: 'created',
  MODIFIED: 'modified',
  DELETED: 'deleted',
} as const;
export type ScheduleActivityOperation = ValueOf<typeof ScheduleActivityOperation>;

/**
 * `ScheduleActivity` has no default for this, unlike for its source and operation.
 */
export const ScheduleActivitySideEffectType = {
  DEPARTMENT: 'department',
  SITE: 'site',
  USER: 'user',
  QUESTIONNAIRE: 'questionnaire',
} as const;
export type ScheduleActivitySideEffectType = ValueOf<typeof ScheduleActivitySideEffectType>;

/** What a request for schedule activities may ask for. */
export const GetScheduleActivityRecurringType = {
  NEVER: 'never',
  DAILY: 'daily',
  WEEKLY: 'weekly',
  MONTHLY: 'monthly',
  NONE: 'none',
} as const;
/**
 * `'never'` and `'none'` are separate values and shouldn't be merged.
 */
export type GetScheduleActivityRecurringType = ValueOf<typeof GetScheduleActivityRecurringType>;

export const GetScheduleActivityScheduleType = {
  PRESET: 'preset',
  CUSTOM: 'custom',
  CUSTOM_ADHOC: 'custom-adhoc',
} as const;
export type GetScheduleActivityScheduleType = ValueOf<typeof GetScheduleActivityScheduleType>;
