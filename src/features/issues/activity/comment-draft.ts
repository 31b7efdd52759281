import { atom, type PrimitiveAtom, useAtomValue } from 'jotai';

import { type IssueMessage } from '@/domain/issue-message';
import { drafts } from '@/services/session/drafts';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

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

const emptyDraft: CommentDraft = { text: '', parent: noParent };

const atoms = new Map<string, PrimitiveAtom<CommentDraft>>();

/** Of the person who is signed in. */
function getDraftAtom(name: string) {
  const ownName = `${lastSignedInUser.get()}/${name}`;
  const found = atoms.get(ownName) ?? atom({ ...emptyDraft, ...(drafts.read(name) as Partial<CommentDraft>) });
  atoms.set(ownName, found);
  return found;
}

export const getCommentDraft = (name: string) => rootStateStore.get(getDraftAtom(name));

export function changeCommentDraft(name: string, fields: Partial<CommentDraft>): void {
  const draft = { ...getCommentDraft(name), ...fields };
  rootStateStore.set(getDraftAtom(name), draft);
  // A store that refuses it has reported that.
  drafts.write(name, draft).catch(() => undefined);
}

export function clearCommentDraft(name: string): void {
  rootStateStore.set(getDraftAtom(name), emptyDraft);
  drafts.remove(name);
}

/** What somebody is writing about an issue. It stays, also through a restart, until it is sent. */
export const useCommentDraft = (name: string) => useAtomValue(getDraftAtom(name), { store: rootStateStore });
