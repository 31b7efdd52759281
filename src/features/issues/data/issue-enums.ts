import { type ValueOf } from '@/domain/value-of';

/** What an issue came from. The last four are categories of generic issues, by which the list can be filtered. */
export const IssueTypeEnum = {
  REPORT: 'report',
  REPORT_ADHOC: 'report-adhoc',
  REPORT_SCHEDULED: 'report-scheduled',
  MANUAL_ADDITION: 'manual-addition',
  CUSTOMER_FEEDBACK: 'customer-feedback',
  GENERIC: 'generic',
  EXPENSE: 'expense',
  LEAVE: 'leave',
  TASKS: 'tasks',
  OTHERS: 'others',
} as const;
export type IssueTypeEnum = ValueOf<typeof IssueTypeEnum>;

/** The lists by which issues are filtered, as the list's address and its request name them. */
export const IssueFilterQuery = {
  ISSUE_TYPE: 'qIssueType',
  QUESTIONNAIRE: 'qQuestionnaire',
  CF_QUESTIONNAIRE: 'qCFQuestionnaireID',
  /** Whom an issue is assigned to. */
  USER: 'qUser',
  /** The reporter's. */
  DEPARTMENT: 'qDepartment',
  SITE: 'qSite',
  FLAG: 'qFlag',
  PRIORITY: 'qPriorityV2',
  STATUS: 'qStatus',
  /** Whether they are in time. */
  SECONDARY_STATUS: 'qSecStatus',
} as const;
export type IssueFilterQuery = ValueOf<typeof IssueFilterQuery>;

export const IssueFlagType = { RED: 'red', YELLOW: 'yellow' } as const;
export type IssueFlagType = ValueOf<typeof IssueFlagType>;

export const IssuePriorityTypeEnum = { LOW: 'p2', MEDIUM: 'p1', HIGH: 'p0' } as const;
export type IssuePriorityTypeEnum = ValueOf<typeof IssuePriorityTypeEnum>;
