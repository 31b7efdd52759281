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
  /** The server has a comment with just this content, and what should have followed it failed. */
  posted?: string;
}

/** What one press sends. The attachments are reference keys of uploaded files. */
export type WrittenComment = Pick<CommentDraft, 'text' | 'parent'> & { attachments: string[] };

/** What somebody is writing about an issue. It stays, also through a restart, until it is sent. */
const cells = openDraftCells<CommentDraft>({ text: '', parent: noParent });

export const {
  get: getCommentDraft,
  change: changeCommentDraft,
  clear: clearCommentDraft,
  useDraft: useCommentDraft,
} = cells;
