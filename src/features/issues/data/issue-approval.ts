import { IssueStatusEnum } from '@/domain/issue-status';
import { type ValueOf } from '@/domain/value-of';

/** The state of a request, and of each answer to it. */
export const IssueApprovalStatus = { APPROVED: 'approved', PENDING: 'pending', REJECTED: 'rejected' } as const;
export type IssueApprovalStatus = ValueOf<typeof IssueApprovalStatus>;

/** Of a request or an answer. A server may say nothing about it, or something new. */
export const isDecided = (status: IssueApprovalStatus | undefined) =>
  status === IssueApprovalStatus.APPROVED || status === IssueApprovalStatus.REJECTED;

/** Who has to approve. The dictionary names them by their values. */
export const IssueApprovalType = {
  /** All, one after the other. */
  SEQUENTIAL: 'sequential',
  ANY_ORDER: 'all',
  ONE_APPROVAL: 'any',
} as const;
export type IssueApprovalType = ValueOf<typeof IssueApprovalType>;

/** A user's id, or a department. */
export type IssueReviewerEntry = string | { type: 'dept'; departmentID: string };

/** Somebody is never the same reviewer as a department, also when working there. */
export const isSameReviewer = (one: IssueReviewerEntry, other: IssueReviewerEntry): boolean =>
  typeof one === 'string' || typeof other === 'string' ? one === other : one.departmentID === other.departmentID;

/** Those of the first list that the second one lacks. */
export const withoutReviewers = (some: readonly IssueReviewerEntry[], others: readonly IssueReviewerEntry[]) =>
  some.filter((one) => !others.some((other) => isSameReviewer(one, other)));

export interface ApprovalRequest {
  approvalType: IssueApprovalType;
  /** In the order in which they answer. */
  approvers: IssueReviewerEntry[];
  comments: string;
  /** Reference keys of uploaded files. */
  attachments: string[];
}

/** Somebody who may answer, by themselves or for a department. */
interface Approver {
  userID: string;
  departmentID?: string;
  status?: IssueApprovalStatus;
  isCurrentApprover?: boolean;
}

/** A reviewer as chosen. */
interface GroupedApprover {
  userID?: string;
  approverName?: string;
  departmentID?: string;
  departmentName?: string;
  status?: IssueApprovalStatus;
}

/** The last request for an issue. An issue without one has an empty record. */
export interface IssueApprovalDetails {
  _id?: string;
  requesterID?: string;
  approvalType?: IssueApprovalType;
  status?: IssueApprovalStatus;
  comments?: string;
  approvers?: Approver[];
  groupedApprovers?: GroupedApprover[];
  cancelRequestVisible?: boolean;
}

export const toReviewerEntry = ({ userID = '', departmentID }: GroupedApprover): IssueReviewerEntry =>
  departmentID ? { type: 'dept', departmentID } : userID;

export const reviewersOf = ({ groupedApprovers = [] }: IssueApprovalDetails) => groupedApprovers.map(toReviewerEntry);

/** The person's entry whose turn it is. There may be others, for a department. */
export const findOwnTurn = ({ approvers = [] }: IssueApprovalDetails, userID: string | undefined) =>
  approvers.find((one) => one.userID === userID && one.isCurrentApprover && !isDecided(one.status));

/** What the server has already from this person, or from the department for which they answer. */
export function findOwnAnswer(
  { _id, approvers = [] }: IssueApprovalDetails,
  { requestID, departmentID = '' }: { requestID: string; departmentID?: string },
  userID: string | null | undefined,
) {
  if (_id !== requestID) return undefined;
  const own = approvers.find((one) => one.userID === userID && (one.departmentID ?? '') === departmentID);
  return isDecided(own?.status) ? own?.status : undefined;
}

/** Whether the issue waits for what this person has asked for. */
export const isOwnRequest = ({ status, requesterID }: IssueApprovalDetails, userID: string | null | undefined) =>
  status === IssueApprovalStatus.PENDING && requesterID === userID;

/** The same, and they have asked for just this. */
export function isSameRequest(
  present: IssueApprovalDetails,
  wanted: ApprovalRequest,
  userID: string | null | undefined,
) {
  const reviewers = reviewersOf(present);
  return (
    isOwnRequest(present, userID) &&
    present.approvalType === wanted.approvalType &&
    (present.comments ?? '') === wanted.comments &&
    reviewers.length === wanted.approvers.length &&
    withoutReviewers(wanted.approvers, reviewers).length === 0
  );
}

/** The status that an issue gets with a request. The server may tell the request's own instead. */
export function getRequestedStatus(told: string | undefined): IssueStatusEnum {
  return Object.values(IssueStatusEnum).find((status) => status === told) ?? IssueStatusEnum.IN_REVIEW;
}
