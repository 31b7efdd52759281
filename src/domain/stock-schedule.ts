import { type Dayjs, dayjs } from './dates';
import { getSiteTime } from './site-clock';
import { type ScheduleFrequency, type SKUScheduleType, type StockAuditType } from './stock-audit-types';
import { getMonth, getWeek, type Period } from './stock-periods';
import { type ValueOf } from './value-of';

interface Draft {
  /** Empty when there is none. */
  draftReportID: string;
  /** In percent. */
  draftReportProgress: number;
}

interface Occurrence extends Draft {
  totalScheduled: number;
  totalCompleted: number;
}

/** How often somebody counts the products of a site, and what has been done of it. Days are "YYYY-MM-DD". */
export interface SKUSchedule {
  scheduleID: string;
  name: string;
  /** Empty when the site has none. */
  timezone: string;
  endDate: string;
  stockAuditType: StockAuditType;
  scheduleType: SKUScheduleType;
  scheduleDetails: {
    frequency: ScheduleFrequency;
    /** In minutes after midnight at the site. */
    timeConfig: { hasDeadline: boolean; startTime?: number; endTime?: number };
    routineConfig: {
      hasSpecificDays: boolean;
      /** From 1, a Monday. */
      daysOfWeek?: number[];
      totalOccurencesWeek?: number;
      datesOfMonth?: number[] | null;
      totalOccurencesMonth?: number | null;
      datesCustom?: string[];
    };
  };
  specificDaysSchedule?: {
    unfinishedDates: string[];
    scheduledDates: Record<string, Draft & { isComplete: boolean }>;
  };
  /** By the keys of `stock-periods`. */
  occurenceNumberSchedule?: {
    weeklyOccurences?: Record<string, Occurrence>;
    monthlyOccurences?: Record<string, Occurrence>;
  };
  totalScheduled: number;
  totalCompleted: number;
}

export const ScheduleStatusEnum = {
  COMPLETED: 'completed',
  IN_PROGRESS: 'in-progress',
  OVERDUE: 'overdue',
  NOT_STARTED: 'not-started',
} as const;
export type ScheduleStatusEnum = ValueOf<typeof ScheduleStatusEnum>;

const { COMPLETED, IN_PROGRESS, OVERDUE, NOT_STARTED } = ScheduleStatusEnum;

interface Counts {
  totalScheduled: number;
  totalCompleted: number;
}

export const isAllDone = ({ totalScheduled, totalCompleted }: Counts) =>
  totalScheduled > 0 && totalCompleted >= totalScheduled;

/** What the rules read from the clock at the site. */
function getMoment(schedule: SKUSchedule, now: Dayjs) {
  const siteTime = getSiteTime(now, schedule.timezone);
  const today = siteTime.format('YYYY-MM-DD');
  const minute = siteTime.hour() * 60 + siteTime.minute();
  const { hasDeadline, startTime, endTime } = schedule.scheduleDetails.timeConfig;
  const hasWindow = hasDeadline && startTime !== undefined && endTime !== undefined;
  // A window that ends before it starts never opens.
  const isPastWindow = hasWindow && (minute > endTime || startTime > endTime);
  return {
    today,
    week: getWeek(dayjs(today)),
    month: getMonth(dayjs(today)),
    isPastWindow,
    /** The minute at which the window of today will open. */
    opensAt: hasWindow && !isPastWindow && minute < startTime ? startTime : undefined,
    isPastEnd: schedule.endDate !== '' && today > schedule.endDate,
  };
}

type Moment = ReturnType<typeof getMoment>;

/** What the card of a schedule calls it. What can be done is another question: see `getStockOffer`. */
export function getScheduleStatusEnum(schedule: SKUSchedule, now: Dayjs): ScheduleStatusEnum {
  const moment = getMoment(schedule, now);
  const { frequency, routineConfig } = schedule.scheduleDetails;
  if (routineConfig.hasSpecificDays) return getStatusOfDays(schedule, moment);
  if (!schedule.occurenceNumberSchedule) return getStatusOfTotals(schedule, moment);
  if (moment.isPastEnd) return OVERDUE;
  const { weeklyOccurences, monthlyOccurences } = schedule.occurenceNumberSchedule;
  if (frequency === 'weekly') return getStatusOfPeriod(weeklyOccurences, moment.week, moment);
  if (frequency === 'monthly') return getStatusOfPeriod(monthlyOccurences, moment.month, moment);
  return getStatusOfTotals(schedule, moment);
}

/** The days on which an audit has to be done, or was. Nothing when any day will do. */
function getChosenDays({ specificDaysSchedule }: SKUSchedule): string[] | undefined {
  if (!specificDaysSchedule) return undefined;
  return [...new Set([...Object.keys(specificDaysSchedule.scheduledDates), ...specificDaysSchedule.unfinishedDates])];
}

/** Nothing is left, neither of the totals nor of the chosen days. */
function isOver(schedule: SKUSchedule): boolean {
  const days = getChosenDays(schedule) ?? [];
  const isDone = (day: string) => schedule.specificDaysSchedule?.scheduledDates[day]?.isComplete;
  return isAllDone(schedule) || (days.length > 0 && days.every(isDone));
}

function getStatusOfDays(schedule: SKUSchedule, { today, isPastWindow }: Moment) {
  const days = getChosenDays(schedule);
  if (!schedule.specificDaysSchedule || !days) return NOT_STARTED;
  const { scheduledDates, unfinishedDates } = schedule.specificDaysSchedule;
  if (isOver(schedule) || scheduledDates[today]?.isComplete) return COMPLETED;
  if (!days.includes(today)) return days.some((day) => day > today) ? NOT_STARTED : OVERDUE;
  if (Object.values(scheduledDates).some(({ draftReportID }) => draftReportID)) return IN_PROGRESS;
  const isLate = unfinishedDates.some((day) => day < today || (day === today && isPastWindow));
  return isLate ? OVERDUE : NOT_STARTED;
}

type Occurrences = Record<string, Occurrence>;

const findPresentKey = (occurrences: Occurrences, { keys }: Period) => keys.find((key) => key in occurrences) ?? '';

function getStatusOfPeriod(occurrences: Occurrences = {}, period: Period, { isPastWindow }: Moment) {
  const isUnfinished = ({ totalCompleted, totalScheduled }: Occurrence) => totalCompleted < totalScheduled;
  if (Object.entries(occurrences).some(([key, one]) => period.isOver(key) && isUnfinished(one))) return OVERDUE;
  const occurrence = occurrences[findPresentKey(occurrences, period)];
  if (!occurrence) return NOT_STARTED;
  if (isPastWindow && isUnfinished(occurrence)) return OVERDUE;
  if (isAllDone(occurrence)) return COMPLETED;
  return occurrence.draftReportID ? IN_PROGRESS : NOT_STARTED;
}

function getStatusOfTotals(schedule: SKUSchedule, { isPastEnd }: Moment) {
  if (isAllDone(schedule)) return COMPLETED;
  if (isPastEnd) return OVERDUE;
  const { weeklyOccurences = {}, monthlyOccurences = {} } = schedule.occurenceNumberSchedule ?? {};
  const occurrences = [...Object.values(weeklyOccurences), ...Object.values(monthlyOccurences)];
  const hasBegun = schedule.totalCompleted > 0 || occurrences.some(({ draftReportID }) => draftReportID);
  return hasBegun ? IN_PROGRESS : NOT_STARTED;
}

/** A day, week or month in which something has to be done. */
interface Span extends Draft {
  isPresent: boolean;
  isDone: boolean;
}

function listSpans(schedule: SKUSchedule, { today, week, month }: Moment): Span[] {
  const { weeklyOccurences = {}, monthlyOccurences = {} } = schedule.occurenceNumberSchedule ?? {};
  const spansOf = (occurrences: Occurrences, period: Period) => {
    const present = findPresentKey(occurrences, period);
    return Object.entries(occurrences).map(([key, one]) => ({
      ...one,
      isPresent: key === present,
      isDone: isAllDone(one),
    }));
  };
  const days = Object.entries(schedule.specificDaysSchedule?.scheduledDates ?? {});
  return [
    ...days.map(([day, one]) => ({ ...one, isPresent: day === today, isDone: one.isComplete })),
    ...spansOf(weeklyOccurences, week),
    ...spansOf(monthlyOccurences, month),
  ];
}

export type StockOffer =
  | { kind: 'continue'; reportID: string; progress: number }
  /** A new audit, for today. */
  | { kind: 'check-in' }
  /** It can begin today, so many minutes after midnight. */
  | { kind: 'later'; minute: number }
  /** It can begin on this day. */
  | { kind: 'another-day'; day: string }
  | { kind: 'done' }
  | { kind: 'passed' };

/** What a person can do about a schedule now. What was missed before stays missed, and holds up nothing. */
export function getStockOffer(schedule: SKUSchedule, now: Dayjs): StockOffer {
  const moment = getMoment(schedule, now);
  const spans = listSpans(schedule, moment);
  const begun = spans.filter(({ draftReportID, isDone }) => draftReportID && !isDone);
  const draft = begun.find(({ isPresent }) => isPresent) ?? begun[0];
  if (draft) return { kind: 'continue', reportID: draft.draftReportID, progress: draft.draftReportProgress };
  if (isOver(schedule) || spans.some(({ isPresent, isDone }) => isPresent && isDone)) return { kind: 'done' };
  const { today, isPastEnd, isPastWindow, opensAt } = moment;
  const [day] = (getChosenDays(schedule) ?? [today]).filter((one) => one >= today).sort();
  if (isPastEnd || !day) return { kind: 'passed' };
  if (day !== today) return { kind: 'another-day', day };
  if (isPastWindow) return { kind: 'passed' };
  return opensAt === undefined ? { kind: 'check-in' } : { kind: 'later', minute: opensAt };
}
