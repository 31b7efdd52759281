import { type IssueMessage } from '@/domain/issue-message';
import { openDraftCells } from '@/services/session/draft-cells';

/** The message that a comment answers. */
export type ParentComment = Required<
  Pick<IssueMessage, 'parentComment' | 'parentCommentKey' | 'parentCommentUserName'>
>;

export const noParent: ParentComment = { parentComment: '', parentCommentKey: '', parentCommentUserName: '' };

export interface CommentDraft {
  /** With mentions. */
  text: string;
  parent: ParentComment;
  /** What was sent last. The same content is never sent twice. */
  attempt?: {
    content: string;
    createdAt: string;
    /** The server has it. Otherwise its answer is missing: it may have it. */
    isSent: boolean;
  };
}

/** What somebody is writing about an issue. It stays, also through a restart, until it is sent. */
const cells = openDraftCells<CommentDraft>({ text: '', parent: noParent });

export const {
  get: getCommentDraft,
  change: changeCommentDraft,
  clear: clearCommentDraft,
  useDraft: useCommentDraft,
} = cells;
