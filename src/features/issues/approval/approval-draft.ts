import {
  type ApprovalRequest,
  type IssueApprovalType,
  type IssueReviewerEntry,
} from '@/features/issues/data/issue-approval';
import { getReferenceKeys, getUploadList } from '@/services/files/upload-list';
import { openDraftCells } from '@/services/session/draft-cells';

interface ApprovalDraft {
  approvalType?: IssueApprovalType;
  approvers: IssueReviewerEntry[];
  comments: string;
  /** The request goes with the issue that is being reported. */
  isConfirmed: boolean;
}

/** What somebody has chosen for a request that isn't sent yet. Its files are a list of the same name. */
export const approvalDrafts = openDraftCells<ApprovalDraft>({ approvers: [], comments: '', isConfirmed: false });

/** The draft of a request for an issue that is there already. */
export const requestDraftOf = (issueID: string) => `approval/${issueID}`;

export function clearRequestDraft(draft: string): void {
  approvalDrafts.clear(draft);
  getUploadList(draft).clear();
}

/** The issue waits for this request now. What was changed since it was sent stays for the next one. */
export function clearSentRequest(issueID: string, sent: ApprovalRequest): void {
  const draft = requestDraftOf(issueID);
  const attachments = Object.values(getReferenceKeys(getUploadList(draft).get()));
  const entered = toRequest(approvalDrafts.get(draft), attachments);
  if (JSON.stringify(entered) === JSON.stringify(sent)) clearRequestDraft(draft);
}

/** The draft of a request for an issue that is being reported under a draft of its own. */
export const approvalDraftOf = (issueDraft: string) => `${issueDraft}/approval`;

/** Nothing while a choice is missing. */
export function toRequest(
  { approvalType, approvers, comments }: ApprovalDraft,
  attachments: string[],
): ApprovalRequest | undefined {
  return approvalType && approvers.length > 0 ? { approvalType, approvers, comments, attachments } : undefined;
}
