/*
 * Holds the vocabulary of notification rules: the event that sets one off, how often or how long
 * before it is sent, and who receives it. The three lists are independent of each other, and
 * nothing here limits which trigger goes with which frequency or recipient.
 */
import { type ValueOf } from '@/domain/value-of';

/**
 * The `REPORT_` and `ISSUE_` prefixes stand only in the member names. The values follow no common
 * pattern, such as 'change:flag' or 'daily:audit:recap', so compare them whole instead of reading
 * the subject from their first part.
 */
export const NotificationTrigger = {
  REPORT_LEAVE_APP_IN_AUDIT_PROCESS: 'leave:app:audit-process',
  REPORT_LEAVE_APP_WHEN_SITE_CARD_INPROGRESS: 'leave:app:site-card:in-progress',
  REPORT_REPORT_IS_GENERATED: 'report:generated',
  REPORT_NEAR_DUE_DATE: 'report:near:due-date',
  REPORT_OVERDUE: 'report:overdue',
  REPORT_AUDIT_RECAP: 'report:audit:recap',
  REPORT_UPON_COMPLETING_AUDIT: 'audit:report:upon:complete-audit',
  REPORT_DAILY_AUDIT_RECAP: 'daily:audit:recap',
  REPORT_MONTHLY_DEPT_STAT: 'monthly:dept:stat',
  ISSUE_FOUND_DURING_AUDIT: 'issue:found:during-audit',
  ISSUE_CREATE_NEW: 'create:adhoc-issue',
  ISSUE_CHANGE_ASSIGNED_DEPT: 'change:assigned:department',
  ISSUE_CHANGE_ON_FLAG: 'change:flag',
  ISSUE_CHANGE_ON_PRIORITY: 'change:priority',
  ISSUE_CHANGE_ON_STATUS: 'change:status',
  ISSUE_CHANGE_DUEDATE: 'change:due-date',
  ISSUE_CHANGE_ASSIGNED_USER: 'change:assigned-user',
  ISSUE_ADD_REMOVE_MEMBER: 'add:remove:member',
  ISSUE_ADD_COMMENT: 'add:comment',
  ISSUE_NEAR_DUE_DATE: 'issue:near:due-date',
  ISSUE_ESCALATED_TO_HIGHER_ROLES: 'issue:escalated:higher-roles',
  ISSUE_TRACKER_RECAP: 'issue-tracker:recap',
  ISSUE_OVERDUE: 'issue:overdue',
  NONE: 'none',
} as const;
export type NotificationTrigger = ValueOf<typeof NotificationTrigger>;

/**
 * The texts mix upper and lower case, and a comparison must match it: 'Daily' here isn't the
 * 'daily' of the dashboard periods. The two custom values carry only the unit, so the number has
 * to come from elsewhere.
 */
export const NotificationFrequency = {
  THIRTY_MINS_BEFORE: '30 mins before',
  TWELVE_HOURS_BEFORE: '12 hours before',
  TWENTY_FOUR_HOURS_BEFORE: '24 hours before',
  EVERY_SIX_HOURS: 'Every 6 hours',
  EVERY_TWELVE_HOURS: 'Every 12 hours',
  DAILY: 'Daily',
  WEEKLY: 'Weekly',
  MONTHLY: 'Monthly',
  NONE: 'none',
  CUSTOM_DAYS: 'custom days',
  CUSTOM_HOURS: 'custom hours',
} as const;
export type NotificationFrequency = ValueOf<typeof NotificationFrequency>;

export const NotificationRecipient = {
  DEPARTMENT_MEMBERS: 'Department members',
  SITE_MEMBERS: 'Site members',
  ISSUE_OWNER: 'Issue Owner',
  ISSUE_MEMBERS: 'Issue members',
  AUDITOR: 'Auditor',
  ADMIN: 'Admin',
  CUSTOM_ROLES: 'custom roles',
  SUPERVISOR_OF_THE_SITE: 'Supervisor of the site',
  SUPERVISOR_OF_THE_DEPT: 'Supervisor of the dept',
  SCHEDULE_TARGETS: 'Schedule Targets',
} as const;
export type NotificationRecipient = ValueOf<typeof NotificationRecipient>;
