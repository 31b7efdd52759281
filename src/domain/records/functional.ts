/** Flags and progress are those of `countReportScore` and `basicCheck`, not those that an auditor sees. */
export { basicCheck, getQuestionnaireProgress, getTotalQuestionsAnswered } from '@/domain/basic-progress';
export { getDataVisibility } from '@/domain/data-visibility';
export { getDateTimeText } from '@/domain/date-time-text';
export { getFinalScoreDeduction, getWeightedDeduction, newCountScore } from '@/domain/deduction-scores';
export { convertMinutesToTimeString } from '@/domain/durations';
export { getDefaultEmailTarget } from '@/domain/email-target';
export { compose, curry, pipe, pipeWrapper, safeSet, trace } from '@/domain/function-composition';
export { arrayToMap, isArray } from '@/domain/lists';
export { currentPeriodEndDate, currentPeriodStartDate } from '@/domain/organization-period';
export {
  getReportStatus,
  getReportStatusLevel,
  hasDifferentReportType,
  hasDraft,
  ReportStatusLevelMap,
} from '@/domain/report-summary';
export { countReportScore } from '@/domain/report-tally';
export { roundInTwoDecimalPlaces } from '@/domain/rounding';
export {
  getAdhocStatus,
  getDurationInfo,
  getScheduleStatus,
  isScheduleActiveByDateTime,
} from '@/domain/schedule-day-status';
export {
  groupByScheduleDetails,
  sortFilterScheduleDetails,
  sortScheduleStatus,
  sortScheduleType,
} from '@/domain/schedule-lists';
export { getFinalScore, getFinalScorePercentage, getMaxScore, getRawScore, getTotalScore } from '@/domain/scores';
export { isUserWithinTheSiteRadius } from '@/domain/site-radius';
export {
  getCheckListFlagColor,
  getMultipleScoreFlagColor,
  getOpenFlagColor,
  getRangeFlagColor,
} from '@/domain/tally-flags';
export { checkTimeSpentOnUserActivity } from '@/domain/time-spent';
export {
  countWeightedScore,
  getFinalScoreQuestion,
  getQuestionWeight,
  getWeight,
  getWeightedQuestionScore,
} from '@/domain/weighted-scores';
