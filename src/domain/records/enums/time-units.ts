import { type ValueOf } from '@/domain/value-of';

/** The unit of a time requirement; "none" is no requirement. */
export const UnitOfTimeEnum = {
  MINUTES: 'minutes',
  HOURS: 'hours',
  DAYS: 'days',
  WEEKS: 'weeks',
  MONTHS: 'months',
  NONE: 'none',
} as const;
export type UnitOfTimeEnum = ValueOf<typeof UnitOfTimeEnum>;
