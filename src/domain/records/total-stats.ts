/*
 * Holds a total and, in the fuller record, the previous total with the growth rate.
 */
import { or } from './fill-rules';
import { extend, record } from './record';

export class TotalStats extends record({
  total: or(0),
}) {}

/**
 * Growth counts as invalid unless the source says otherwise, so the default rate of 0 isn't taken
 * for a real one.
 */
export class CompleteTotalStats extends extend(TotalStats, {
  prevTotal: or(0),
  growthRate: or(0),
  isGrowthValid: or(false),
}) {}
