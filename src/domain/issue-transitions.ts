import { IssueStatusEnum } from './issue-status';

const { OPEN, IN_PROGRESS, IN_REVIEW, RESOLVED, BLOCKED } = IssueStatusEnum;

const following: Partial<Record<string, IssueStatusEnum[]>> = {
  [OPEN]: [IN_PROGRESS],
  [IN_PROGRESS]: [RESOLVED, BLOCKED],
  [IN_REVIEW]: [IN_PROGRESS],
  [RESOLVED]: [OPEN],
  [BLOCKED]: [OPEN],
};

/** The statuses that may follow, in the order in which they are offered. From one that ends nothing, any may. */
export function getNextIssueStatuses(status: string | undefined, isCustomerFeedback: boolean): IssueStatusEnum[] {
  const next = following[status ?? ''] ?? [OPEN, IN_PROGRESS, IN_REVIEW, RESOLVED, BLOCKED];
  return isCustomerFeedback ? next.filter((one) => one !== BLOCKED && one !== IN_REVIEW) : next;
}
