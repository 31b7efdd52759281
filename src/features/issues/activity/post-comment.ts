import { type Issue } from '@/domain/issue';
import { replaceUserIds } from '@/domain/mentions';
import { issueRepository } from '@/features/issues/data/issue-repository';
import { getReferenceKeys, getUploadList } from '@/services/files/upload-list';
import { CLOCK_TOLERANCE, toServerTime } from '@/services/firebase/server-time';
import { type Attempt, findArrived, makeOnce } from '@/services/session/attempts';
import { type AuthedUser } from '@/services/users/authed-user';

import { changeCommentDraft, clearCommentDraft, getCommentDraft, noParent, type WrittenComment } from './comment-draft';
import { fetchIssueMessages } from './issue-messages';

function readComment(draft: string): WrittenComment {
  const { text, parent } = getCommentDraft(draft);
  return { text, parent, attachments: Object.values(getReferenceKeys(getUploadList(draft).get())) };
}

/** Takes out of a draft what the server has. What was typed or added since stays. */
function takeOut(draft: string, { text, parent, attachments }: WrittenComment): void {
  const written = getCommentDraft(draft);
  getUploadList(draft).deleteSent(attachments);
  changeCommentDraft(draft, {
    text: written.text.startsWith(text) ? written.text.slice(text.length).trimStart() : written.text,
    parent: written.parent.parentCommentKey === parent.parentCommentKey ? noParent : written.parent,
    posted: undefined,
  });
  if (isEmpty(draft)) clearCommentDraft(draft);
}

/** Nothing is left to send. */
export const isEmpty = (draft: string) => !getCommentDraft(draft).text.trim() && getUploadList(draft).isEmpty();

/** How a comment is sent, and found again when the reply got lost. */
const requestFor = ({ issueID, severity, status }: Issue, user: AuthedUser, name: string) => ({
  name,
  send: async ({ id, content, begunAt }: Attempt<WrittenComment>) => {
    const createdAt = (await toServerTime(begunAt)).format();
    await issueRepository.createIssueMessage(
      {
        ...content.parent,
        issueId: issueID,
        severity,
        status,
        messageType: 'comment',
        attachments: content.attachments,
        message: replaceUserIds(content.text),
        createdAt,
        updatedAt: createdAt,
        createdBy: user.userID,
        createdByName: user.displayName,
        entity: { actionType: 'default', payload: '' },
        notificationOptions: { trigger: true, receiver: null, defaultMessage: true },
      },
      id,
    );
    return content;
  },
  find: async ({ content, begunAt }: Attempt<WrittenComment>) => {
    const messages = await fetchIssueMessages(user.organizationID, issueID);
    // The live database may have told its time too late for the comment, which then bears the phone's.
    const times = [Date.parse(begunAt), (await toServerTime(begunAt)).valueOf()];
    const isThere = messages.some(
      (one) =>
        one.createdBy === user.userID &&
        one.message?.trim() === replaceUserIds(content.text).trim() &&
        times.some((time) => Math.abs(Date.parse(one.createdAt) - time) < CLOCK_TOLERANCE),
    );
    return isThere ? content : undefined;
  },
});

export interface Posting {
  issue: Issue;
  user: AuthedUser;
  /** The name of text and files. */
  draft: string;
  /** Told the text of each comment that the server has. */
  onPosted: (text: string) => void;
  /** What else has to succeed before the draft goes. After a failure it alone is repeated. */
  afterwards?: () => Promise<void>;
}

/** Posts what the draft holds, once, and takes it out. */
export async function postComment(posting: Posting): Promise<true> {
  const { issue, user, draft, onPosted, afterwards } = posting;
  const comment = readComment(draft);
  if (JSON.stringify(comment) !== getCommentDraft(draft).posted) {
    const { result: arrived, isEarlier } = await makeOnce({ ...requestFor(issue, user, draft), content: comment });
    onPosted(arrived.text);
    if (isEarlier) {
      takeOut(draft, arrived);
      if (!isEmpty(draft)) return postComment(posting);
    }
    changeCommentDraft(draft, { posted: JSON.stringify(comment) });
  }
  await afterwards?.();
  takeOut(draft, comment);
  return true;
}

/** Takes a comment out of the draft that has arrived without a reply. Gives whether there was one. Posts nothing. */
export async function findPostedComment({ issue, user, draft, onPosted }: Posting): Promise<boolean> {
  // Without an answer, the next news of the stream or the next press brings another look.
  const arrived = await findArrived(requestFor(issue, user, draft)).catch(() => undefined);
  if (!arrived) return false;
  onPosted(arrived.text);
  takeOut(draft, arrived);
  return true;
}
