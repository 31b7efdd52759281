/*
 * Holds the fixed texts for an issue's status, timeliness, generic type and escalation, each set
 * as constants and as a type of the same name.
 */
import { type ValueOf } from './value-of';

/**
 * `getNextIssueStatuses` never offers `EXPIRED`. It has no row of its own there, so the other five
 * may follow it.
 */
export const IssueStatusEnum = {
  OPEN: 'open',
  RESOLVED: 'resolved',
  EXPIRED: 'expired',
  BLOCKED: 'blocked',
  IN_REVIEW: 'in-review',
  IN_PROGRESS: 'in-progress',
} as const;
export type IssueStatusEnum = ValueOf<typeof IssueStatusEnum>;

/** Timeliness against the due date. */
export const SecondaryIssueStatusEnum = {
  ON_TIME: 'on-time',
  BEHIND_TIME: 'behind-time',
  OVERDUE: 'overdue',
  DEFAULT: '',
} as const;
export type SecondaryIssueStatusEnum = ValueOf<typeof SecondaryIssueStatusEnum>;

export const IssueGenericTypeEnum = {
  EXPENSE: 'expense',
  LEAVE: 'leave',
  TASK: 'task',
  OTHERS: 'others',
} as const;
export type IssueGenericTypeEnum = ValueOf<typeof IssueGenericTypeEnum>;

export const IssueEscalationType = {
  CATEGORY: 'category',
} as const;
export type IssueEscalationType = ValueOf<typeof IssueEscalationType>;
