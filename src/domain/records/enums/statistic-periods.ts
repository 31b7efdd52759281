/*
 * Holds the periods that statistics cover and the intervals they can be split into.
 */
import { type ValueOf } from '@/domain/value-of';

/** The periods of statistics. */
export const PeriodTypes = {
  CURRENT: 'current',
  PREVIOUS: 'previous',
  MTD: 'mtd',
  CUSTOM: 'custom',
  LAST_7: 'last-7',
  LAST_28: 'last-28',
  LAST_30: 'last-30',
  LAST_90: 'last-90',
  LAST_6_M: 'last-6-m',
  LAST_12_M: 'last-12-m',
  LAST_YEAR: 'last-year',
} as const;
export type PeriodTypes = ValueOf<typeof PeriodTypes>;

/**
 * The same three texts as in `DataTrendsPeriodEnum`, declared apart, so a value added to one
 * doesn't reach the other.
 */
export const TimeIntervals = {
  DAILY: 'daily',
  WEEKLY: 'weekly',
  MONTHLY: 'monthly',
} as const;
export type TimeIntervals = ValueOf<typeof TimeIntervals>;
