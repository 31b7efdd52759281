/*
 * Compares the time since a start with a required duration. Incomplete details and unknown units
 * throw instead of counting as not satisfied.
 */
import { type UnitOfTimeEnum } from '@/domain/records/enums/time-units';

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/**
 * Months have a fixed length of 30 days, whatever the calendar says.
 */
const lengths = new Map<string, number>([
  ['minutes', minute],
  ['hours', hour],
  ['days', day],
  ['weeks', 7 * day],
  ['months', 30 * day],
] satisfies [UnitOfTimeEnum, number][]);

interface TimeRequirement {
  /** Milliseconds since the epoch. */
  startTime?: number | null;
  /** In `unitOfTime`. */
  timeToSpend?: number | null;
  unitOfTime?: string;
}

/** Whether enough time has passed since the start; `timeSpent` counts whole units. */
export function checkTimeSpentOnUserActivity(details: TimeRequirement | undefined, now = Date.now()) {
  if (!details) throw new Error('fileDetails is required');
  const { startTime, timeToSpend, unitOfTime } = details;
  if (startTime === undefined || startTime === null) throw new Error('startTime is required');
  if (timeToSpend === undefined || timeToSpend === null) throw new Error('timeToSpend is required');
  if (!unitOfTime) throw new Error('unitOfTime is required');
  // Has to come before the lookup, since 'none' has no length and would throw there.
  if (unitOfTime === 'none') return { timeSpentSatisfied: true, timeSpent: 0, unitOfTime };
  const length = lengths.get(unitOfTime);
  if (!length) throw new Error(`Invalid unit of time: ${unitOfTime}`);
  // A start in the future counts as no time spent.
  const elapsed = Math.max(0, now - startTime);
  // The comparison uses milliseconds, not the whole units: after 90 minutes a requirement of 1.5
  // hours is satisfied, although `timeSpent` is 1.
  return {
    timeSpentSatisfied: elapsed >= timeToSpend * length,
    timeSpent: Math.floor(elapsed / length),
    unitOfTime,
  };
}
