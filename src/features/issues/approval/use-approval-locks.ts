import { IssueApprovalStatus, isDecided } from '@/features/issues/data/issue-approval';
import { useGetIssueApprovalDetails } from '@/features/issues/data/issue-queries';

/**
 * What the request for an issue's approval keeps from being changed: everything, until it is known. One that can't be read
 * locks nothing: the server has the last word.
 */
export function useApprovalLocks(issueID: string) {
  const query = useGetIssueApprovalDetails(issueID);
  const approval = query.data;
  // Another try forgets the error, but not when it was.
  const isUnreadable = !approval && query.errorUpdatedAt > 0;
  const isUnknown = !approval && !isUnreadable;
  return {
    approval,
    isUnreadable,
    query,
    /** Nobody decides anything else while others are asked. */
    isStatusLocked: isUnknown || approval?.status === IssueApprovalStatus.PENDING,
    /** A reviewer has seen them. */
    areDatesLocked: isUnknown || approval?.approvers?.some(({ status }) => isDecided(status)) === true,
  };
}
