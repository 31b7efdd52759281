export { convertMinutesToTimeString } from '@/domain/durations';
export { getDefaultEmailTarget } from '@/domain/email-target';
export { currentPeriodEndDate, currentPeriodStartDate } from '@/domain/organization-period';
export {
  getReportStatus,
  getReportStatusLevel,
  hasDifferentReportType,
  hasDraft,
  ReportStatusLevelMap,
} from '@/domain/report-summary';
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

/** Flags and progress are those of `countReportScore` and `basicCheck`, not those that an auditor sees. */
export { basicCheck, getQuestionnaireProgress, getTotalQuestionsAnswered } from './basic-progress';
export { getDataVisibility } from './data-visibility';
export { getDateTimeText } from './date-time-text';
export { getFinalScoreDeduction, getWeightedDeduction, newCountScore } from './deduction-scores';
export { compose, curry, pipe, pipeWrapper, safeSet, trace } from './function-composition';
export { arrayToMap, isArray } from './lists';
export { countReportScore } from './report-tally';
export { getCheckListFlagColor, getMultipleScoreFlagColor, getOpenFlagColor, getRangeFlagColor } from './tally-flags';
export { checkTimeSpentOnUserActivity } from './time-spent';
export {
  countWeightedScore,
  getFinalScoreQuestion,
  getQuestionWeight,
  getWeight,
  getWeightedQuestionScore,
} from './weighted-scores';
