import { table } from '#store';

export type ApprovalAnswer = 'pending' | 'approved' | 'rejected';

/** Somebody, or a department: one of its people answers for all of them. */
export interface Reviewer {
  userID?: string;
  departmentID?: string;
  status: ApprovalAnswer;
}

/** The last request to approve an issue. */
export interface IssueApproval {
  _id: string;
  issueID: string;
  requesterID: string;
  /** One after the other, all in any order, or one of them. */
  approvalType: 'sequential' | 'all' | 'any';
  status: ApprovalAnswer | 'cancelled';
  comments: string;
  /** In the order in which they were asked. */
  reviewers: Reviewer[];
  /** Whoever took the last step may give the issue these statuses, one after the other, whatever the role allows. */
  following: { userID: string; statuses: string[] };
}

export const issueApprovals = table<IssueApproval>({
  id: ({ issueID }) => issueID,
  sample: () => [],
  inState: (approval) => approval,
});
