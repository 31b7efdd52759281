import { IssueApprovalStatus } from '@/features/issues/data/issue-approval';
import { useGetIssueApprovalDetails } from '@/features/issues/data/issue-queries';

const { PENDING } = IssueApprovalStatus;

/** What the request for an issue's approval keeps from being changed: everything, until it is known. */
export function useApprovalLocks(issueID: string) {
  const query = useGetIssueApprovalDetails(issueID);
  const approval = query.data;
  return {
    approval,
    query,
    /** Nobody decides anything else while others are asked. */
    isStatusLocked: !approval || approval.status === PENDING,
    /** A reviewer has seen them. */
    areDatesLocked: !approval || approval.approvers?.some(({ status }) => status !== PENDING) === true,
  };
}
