/*
 * Holds the fixed choices of the dashboards: what to drill into or group by, the periods and
 * trends, the file types and the columns of an export. Each constant shares its name with a type,
 * so one import serves both at run time and in signatures. `as const` keeps the texts literal;
 * without it the types would widen to `string` and a misspelt value would compile.
 */
import { type ValueOf } from '@/domain/value-of';

export const DrillByEnum = {
  DEPARTMENT: 'department',
  USER: 'user',
  CATEGORY: 'category',
  QUESTIONNAIRE: 'questionnaire',
  SITE: 'site',
  REPORTED_USER: 'reportedUser',
  SITE_GROUP: 'siteGroup',
} as const;
export type DrillByEnum = ValueOf<typeof DrillByEnum>;

/**
 * Shares six values with `DrillByEnum`, which alone has `reportedUser`. As both types are plain
 * texts, a shared value such as 'site' fits either one, but a drill value can't be passed on as a
 * grouping without a check.
 */
export const GroupByEnum = {
  SITE: 'site',
  DEPARTMENT: 'department',
  USER: 'user',
  REPORT: 'report',
  ISSUE: 'issue',
  CATEGORY: 'category',
  DATE: 'date',
  QUESTIONNAIRE: 'questionnaire',
  REPORT_STATUS: 'reportStatus',
  REPORT_TYPE: 'reportType',
  ISSUE_SEVERITY: 'issueSeverity',
  ISSUE_PRIORITY: 'issuePriority',
  ISSUE_FLAG: 'issueFlag',
  ISSUE_SECONDARY_STATUS: 'issueSecondaryStatus',
  ISSUE_STATUS: 'issueStatus',
  SITE_GROUP: 'siteGroup',
  APPROVAL_STATUS: 'approvalStatus',
} as const;
export type GroupByEnum = ValueOf<typeof GroupByEnum>;

export const DashboardPeriodEnum = {
  YEARLY: 'yearly',
  MONTHLY: 'monthly',
  WEEKLY: 'weekly',
  DAILY: 'daily',
  QUARTERLY: 'quarterly',
} as const;
export type DashboardPeriodEnum = ValueOf<typeof DashboardPeriodEnum>;

export const DownloadDashboardFileType = {
  PDF: 'pdf',
  XLSX: 'xlsx',
  CSV: 'csv',
} as const;
export type DownloadDashboardFileType = ValueOf<typeof DownloadDashboardFileType>;

/**
 * `UNKNOWN` is a value of its own, so code that branches on the trend has four cases, and "no
 * trend known" needn't be passed as `STABLE`.
 */
export const DataTrendsEnum = {
  UPWARD: 'upward',
  DOWNWARD: 'downward',
  STABLE: 'stable',
  UNKNOWN: 'unknown',
} as const;
export type DataTrendsEnum = ValueOf<typeof DataTrendsEnum>;

/**
 * A subset of `DashboardPeriodEnum`: 'yearly' and 'quarterly' have no counterpart here, so a
 * dashboard period must be narrowed before it is used as a trend period.
 */
export const DataTrendsPeriodEnum = {
  DAILY: 'daily',
  WEEKLY: 'weekly',
  MONTHLY: 'monthly',
} as const;
export type DataTrendsPeriodEnum = ValueOf<typeof DataTrendsPeriodEnum>;

/** The columns of an issue dashboard export. */
export const IssueDashboardDownloadConfig = {
  SITE_NAMES: 'siteName',
  CATEGORY_NAMES: 'categoryName',
  DEPARTMENT_NAMES: 'departmentName',
  QUESTIONNAIRE_NAMES: 'questionnaireName',
  USERS_NAMES: 'userName',
  REPORTED_USER: 'reportedBy',
  TOTAL_SITES: 'totalSites',
  TOTAL_CATEGORIES: 'totalCategories',
  TOTAL_DEPARTMENTS: 'totalDepartments',
  TOTAL_QUESTIONNAIRES: 'totalQuestionnaires',
  SCORING_BASED_ON: 'scoringBasedOn',
  TOTAL_USERS: 'totalUsers',
  TOTAL_ISSUES: 'totalIssues',
  TOTAL_QUESTIONS: 'totalQuestions',
  TOTAL_GREEN_FLAGS: 'totalGreenFlags',
  TOTAL_YELLOW_FLAGS: 'totalYellowFlags',
  TOTAL_RED_FLAGS: 'totalRedFlags',
  AVG_IRR: 'avgIrr',
  AVG_IRT: 'avgIrt',
  MAX_IRT: 'maxIrt',
  MIN_IRT: 'minIrt',
  SECONDARY_STATUS: 'secondaryStatus',
  FLAGS: 'flags',
  PRIORITY: 'priority',
  SEVERITY: 'severity',
  CLOSED_ISSUES: 'closedIssues',
  OPEN_ISSUES: 'openIssues',
  REOCCURED_ISSUE: 'reoccuredIssues',
  ATTACHMENTS: 'attachments',
  CITY: 'city',
} as const;
/**
 * The union of the column values, not of the member names, and the two can differ: `REPORTED_USER`
 * stands for 'reportedBy', while drilling uses 'reportedUser'.
 */
export type IssueDashboardDownloadConfig = ValueOf<typeof IssueDashboardDownloadConfig>;

/** The columns of a report dashboard export. */
export const ReportDashboardDownloadConfig = {
  SITE_NAMES: 'siteName',
  DEPARTMENT_NAMES: 'departmentName',
  QUESTIONNAIRE_NAMES: 'questionnaireName',
  USERS_NAMES: 'userName',
  DATE: 'date',
  TOTAL_SITES: 'totalSites',
  TOTAL_DEPARTMENTS: 'totalDepartments',
  TOTAL_QUESTIONNAIRES: 'totalQuestionnaires',
  TOTAL_USERS: 'totalUsers',
  CITY: 'city',
  AVG_RCR: 'avgReportCompletionRate',
  AVG_RCT: 'avgReportCompletionTime',
  MAX_RCT: 'maxReportCompletionTime',
  MIN_RCT: 'minReportCompletionTime',
  TOTAL_REPORTS: 'totalReports',
  TOTAL_SCHEDULES: 'totalSchedules',
  TOTAL_ADHOC: 'adhoc',
} as const;
/**
 * Here too the values count, and they can't be derived from the member names: `AVG_RCR` is
 * 'avgReportCompletionRate' and `TOTAL_ADHOC` is just 'adhoc'.
 */
export type ReportDashboardDownloadConfig = ValueOf<typeof ReportDashboardDownloadConfig>;
