import { type Dayjs, dayjs } from './dates';
import { getSiteTime } from './site-clock';
import { type ScheduleFrequency, type SKUScheduleType, type StockAuditType } from './stock-audit-types';
import { getMonthKey, getWeekKey } from './stock-periods';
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
  return {
    today,
    week: getWeekKey(dayjs(today)),
    month: getMonthKey(dayjs(today)),
    isOutsideWindow: hasWindow && (minute < startTime || minute > endTime),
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

function getStatusOfDays({ specificDaysSchedule }: SKUSchedule, { today, isOutsideWindow }: Moment) {
  if (!specificDaysSchedule) return NOT_STARTED;
  const { scheduledDates, unfinishedDates } = specificDaysSchedule;
  const entries = Object.values(scheduledDates);
  if (entries.some(({ isComplete }) => isComplete)) return COMPLETED;
  const days = [...Object.keys(scheduledDates), ...unfinishedDates];
  if (!days.includes(today)) return days.some((day) => day > today) ? NOT_STARTED : OVERDUE;
  if (entries.some(({ draftReportID }) => draftReportID)) return IN_PROGRESS;
  const isLate = unfinishedDates.some((day) => day < today || (day === today && isOutsideWindow));
  return isLate ? OVERDUE : NOT_STARTED;
}

function getStatusOfPeriod(occurrences: Record<string, Occurrence> = {}, present: string, moment: Moment) {
  const isUnfinished = ({ totalCompleted, totalScheduled }: Occurrence) => totalCompleted < totalScheduled;
  if (Object.entries(occurrences).some(([key, one]) => key < present && isUnfinished(one))) return OVERDUE;
  const occurrence = occurrences[present];
  if (!occurrence) return NOT_STARTED;
  if (moment.isOutsideWindow && isUnfinished(occurrence)) return OVERDUE;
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
  const spansOf = (occurrences: Record<string, Occurrence>, present: string) =>
    Object.entries(occurrences).map(([key, one]) => ({ ...one, isPresent: key === present, isDone: isAllDone(one) }));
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
  | { kind: 'done' }
  | { kind: 'passed' };

/** What a person can do about a schedule now. What was missed before stays missed, and holds up nothing. */
export function getStockOffer(schedule: SKUSchedule, now: Dayjs): StockOffer {
  const moment = getMoment(schedule, now);
  const spans = listSpans(schedule, moment);
  const begun = spans.filter(({ draftReportID, isDone }) => draftReportID && !isDone);
  const draft = begun.find(({ isPresent }) => isPresent) ?? begun[0];
  if (draft) return { kind: 'continue', reportID: draft.draftReportID, progress: draft.draftReportProgress };
  if (isAllDone(schedule) || spans.some(({ isPresent, isDone }) => isPresent && isDone)) return { kind: 'done' };
  const { scheduledDates = {}, unfinishedDates = [] } = schedule.specificDaysSchedule ?? {};
  const days = [...Object.keys(scheduledDates), ...unfinishedDates];
  const hasNoDayLeft = schedule.specificDaysSchedule !== undefined && !days.some((day) => day >= moment.today);
  return { kind: moment.isPastEnd || moment.isOutsideWindow || hasNoDayLeft ? 'passed' : 'check-in' };
}
