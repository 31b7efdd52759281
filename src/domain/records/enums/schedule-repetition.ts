/*
 * Holds the ways a repetition ends and the units of a reminder.
 */
import { type ValueOf } from '@/domain/value-of';

/** How the repetition of a schedule ends. */
export const RepeatingTypes = {
  INDEFINITE: 'indefinite',
  OCCURENCES: 'occurences',
  SPECIFIC_DATE: 'specific_date',
} as const;
export type RepeatingTypes = ValueOf<typeof RepeatingTypes>;

/**
 * The same units as in `UnitOfTimeEnum`, but without 'none', so a value of that type needs a check
 * first.
 */
export const ReminderPeriod = {
  MINUTES: 'minutes',
  HOURS: 'hours',
  DAYS: 'days',
  WEEKS: 'weeks',
  MONTHS: 'months',
} as const;
export type ReminderPeriod = ValueOf<typeof ReminderPeriod>;
