/*
 * Defines the figures on scheduled and unscheduled audits, from single audits up to totals by day,
 * month, user and site. Each class is a table of fill rules, mostly with 0 or empty text as the
 * default, so totals can be added up without checking for gaps. Audits outside the schedule have
 * fields of their own, apart from the scheduled ones. Where a record has isRateValid, hasSchedules
 * derives it from scheduledNum.
 */
import { asBoolean, type FillRule, ifAbsent, or, unchanged } from './fill-rules';
import { extend, record } from './record';

/** A completion rate says something only where audits were scheduled. */
const hasSchedules: FillRule<boolean> = (given, { source: { scheduledNum } }) =>
  scheduledNum === undefined ? Boolean(given) : Number(scheduledNum) > 0;

/** One audit that wasn't scheduled. */
export class AdhocStatistic extends record({
  organizationID: or(''),
  siteID: or(''),
  departmentID: or(''),
  scheduleID: or(''),
  userID: or(''),
  reportID: or(''),
  questionnaireID: or(''),
  date: or(''),
  timezone: or(''),
  checkInAt: or<Date | null>(null),
  checkOutAt: or<Date | null>(null),
  submittedAt: or<Date | null>(null),
}) {}

/**
 * Adds the names that belong to the IDs. They have no default here, so expect them to be missing.
 */
export class PopulatedAdhocStatistic extends extend(AdhocStatistic, {
  siteName: unchanged<string>(),
  city: unchanged<string>(),
  departmentName: unchanged<string>(),
  userName: unchanged<string>(),
  questionnaireTitle: unchanged<string>(),
}) {}

/** One scheduled audit on one date. */
export class ScheduleStatistic extends record({
  siteID: or(''),
  departmentID: or(''),
  scheduleID: or(''),
  organizationID: or(''),
  leaderID: or(''),
  date: or(''),
  startTime: or(null),
  endTime: or(null),
  timezone: or(''),
  scheduledTo: or([]),
  questionnaireIndexes: or([]),
  doneBy: or([]),
  reportCheckInAt: or<Date | null>(null),
  reportCheckOutAt: or<Date | null>(null),
  journeyCode: or(''),
  journeyReportCode: or(''),
  customID: unchanged<string>(),
  isDisabled: unchanged<boolean>(),
  endActivePeriod: unchanged(),
}) {}

/**
 * Repeats the fields of ScheduleStatistic instead of extending it, so a field added there has to
 * be added here too. It leaves out isDisabled and endActivePeriod, and gives customID a default.
 */
export class PopulatedScheduleStatistic extends record({
  siteID: or(''),
  departmentID: or(''),
  scheduleID: or(''),
  organizationID: or(''),
  leaderID: or(''),
  date: or(''),
  startTime: or(null),
  endTime: or(null),
  timezone: or(''),
  scheduledTo: or([]),
  doneBy: or([]),
  city: or(''),
  siteName: or(''),
  departmentName: or(''),
  leaderName: or(''),
  questionnaireIndexes: or([]),
  reportCheckInAt: or<Date | null>(null),
  reportCheckOutAt: or<Date | null>(null),
  siteOwnerID: or(''),
  siteOwnerName: or(''),
  journeyCode: or(''),
  journeyReportCode: or(''),
  customID: or(''),
}) {}

/**
 * The times and the duration have no default, so a missing duration isn't turned into 0.
 */
export class UserReportStat extends record({
  userID: unchanged<string>(),
  reportID: unchanged<string>(),
  questionnaireID: unchanged<string>(),
  alias: or(''),
  isMadeUp: asBoolean,
  timeIn: unchanged(),
  timeOut: unchanged(),
  timeSubmitted: unchanged(),
  duration: unchanged<number>(),
}) {}

/**
 * The unscheduled audits are in adhocDone and adhocDuration, not in completedNum and duration.
 */
export class DailyStatistic extends record({
  date: or(''),
  scheduledNum: or(0),
  completedNum: or(0),
  pendingNum: or(0),
  missedNum: or(0),
  duration: or(0),
  adhocDone: or(0),
  adhocDuration: or(0),
}) {}

/**
 * Covers the span from startDate to endDate. The rate defaults to 0, so 0 alone doesn't tell a
 * missing rate from a poor one.
 */
export class MonthlyStatistic extends record({
  startDate: or(''),
  endDate: or(''),
  scheduledNum: or(0),
  completedNum: or(0),
  pendingNum: or(0),
  missedNum: or(0),
  duration: or(0),
  adhocDone: or(0),
  completionRate: or(0),
  adhocDuration: or(0),
  isGrowthValid: asBoolean,
}) {}

/**
 * isRateValid follows scheduledNum whenever that is given: 0 makes it false even if true was
 * passed, and 4 or '4' makes it true. Only when scheduledNum is undefined does the passed flag
 * count.
 */
export class UserStatistic extends record({
  userID: ifAbsent(''),
  scheduledNum: ifAbsent(0),
  completedNum: ifAbsent(0),
  pendingNum: ifAbsent(0),
  missedNum: ifAbsent(0),
  madeUpNum: ifAbsent(0),
  onlyAdhocNum: ifAbsent(0),
  completionRate: ifAbsent(0),
  isRateValid: hasSchedules,
  adhocNum: ifAbsent(0),
}) {}

/**
 * Judges isRateValid as UserStatistic does, but isGrowthValid is taken from the input, not derived
 * from the numbers.
 */
export class UserRankStatistic extends record({
  userID: or(''),
  userName: or(''),
  supervisors: or([]),
  scheduledNum: or(0),
  completedNum: or(0),
  pendingNum: or(0),
  missedNum: or(0),
  completionRate: or(0),
  madeUpNum: or(0),
  isRateValid: hasSchedules,
  adhocNum: or(0),
  completionGrowth: or(0),
  isGrowthValid: asBoolean,
}) {}

/**
 * Only the count has a default; the userID stays as given.
 */
export class UserAdhoc extends record({
  userID: unchanged<string>(),
  adhocNum: or(0),
}) {}

/** A site in this period and in the one before. */
export class SiteScheduleOverview extends record({
  currentScheduled: or(0),
  currentCompleted: or(0),
  currentPending: or(0),
  currentMissed: or(0),
  previousScheduled: or(0),
  previousCompleted: or(0),
  previousPending: or(0),
  previousMissed: or(0),
  growthRate: or(0),
  isGrowthValid: asBoolean,
  adhocCompleted: or(0),
}) {}

/**
 * Compares durations too, which SiteScheduleOverview doesn't, but has no pending or missed audits
 * and no growth rate.
 */
export class UserCompletionOverview extends record({
  currentScheduled: or(0),
  currentCompleted: or(0),
  currentDuration: or(0),
  previousScheduled: or(0),
  previousCompleted: or(0),
  previousDuration: or(0),
}) {}

/**
 * Not exported: it holds the fields shared by the two classes below, so a change here reaches
 * both.
 */
class UserCompletionDaily extends record({
  date: or(''),
  totalScheduled: or(0),
  totalCompleted: or(0),
  totalMadeUp: or(0),
  totalDuration: or(0),
  totalAdhocCompleted: or(0),
  totalAdhocDuration: or(0),
  previousScheduled: or(0),
  previousCompleted: or(0),
  previousDuration: or(0),
  previousAdhocCompleted: or(0),
  previousAdhocDuration: or(0),
}) {}

/**
 * Breaks the day's totals down by user, in an object that is empty by default.
 */
export class UserManyCompletionDaily extends extend(UserCompletionDaily, {
  users: or({}),
}) {}

/**
 * The same totals for a single user, broken down by site.
 */
export class UserOneCompletionDaily extends extend(UserCompletionDaily, {
  sites: or({}),
}) {}

/**
 * Neither field has a default, so check both before use.
 */
export class UserCompletionDailyDetail extends record({
  date: unchanged<string>(),
  sites: unchanged(),
}) {}
