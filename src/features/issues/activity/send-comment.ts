import { useIsMutating } from '@tanstack/react-query';

import { type Issue } from '@/domain/issue';
import { replaceUserIds } from '@/domain/mentions';
import { useAddMentioned } from '@/features/issues/data/issue-mutations';
import { issueRepository } from '@/features/issues/data/issue-repository';
import { getReferenceKeys, getUploadList } from '@/services/files/upload-list';
import { CLOCK_TOLERANCE, toServerTime } from '@/services/firebase/server-time';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { type Attempt, findArrived, makeOnce } from '@/services/session/attempts';
import { type AuthedUser } from '@/services/users/authed-user';
import { useAuthedUser } from '@/services/users/use-authed-user';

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

const isEmpty = (draft: string) => !getCommentDraft(draft).text.trim() && getUploadList(draft).isEmpty();

/** How a comment is sent, and found again when the reply got lost. */
const posting = ({ issueID, severity, status }: Issue, user: AuthedUser, name: string) => ({
  name,
  send: async ({ id, content, begunAt }: Attempt<WrittenComment>) => {
    const createdAt = (await toServerTime(begunAt)).format();
    await issueRepository.createIssueMessage(
      {
        ...content.parent,
        ...{ issueId: issueID, severity, status, messageType: 'comment', attachments: content.attachments },
        message: replaceUserIds(content.text),
        ...{ createdAt, updatedAt: createdAt, createdBy: user.userID, createdByName: user.displayName },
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

interface Options {
  issue: Issue;
  /** The name of text and files. */
  draft: string;
  /** What else has to succeed before the draft goes. After a failure it alone is repeated. */
  afterwards?: () => Promise<void>;
  /** Nothing is left in the draft. */
  onSent?: () => void;
}

/** Sends what was written about an issue; whom it mentions becomes a member. Whoever goes away meanwhile finds it sent. */
export function useSendComment({ issue, draft, afterwards, onSent }: Options) {
  const { data: user } = useAuthedUser();
  const addMentioned = useAddMentioned(issue);

  const post = async (): Promise<boolean> => {
    if (!user) throw new Error('Nobody is signed in');
    const comment = readComment(draft);
    if (JSON.stringify(comment) !== getCommentDraft(draft).posted) {
      const { result: arrived, isEarlier } = await makeOnce({ ...posting(issue, user, draft), content: comment });
      addMentioned(arrived.text);
      if (isEarlier) {
        takeOut(draft, arrived);
        if (!isEmpty(draft)) return post();
      }
      changeCommentDraft(draft, { posted: JSON.stringify(comment) });
    }
    await afterwards?.();
    takeOut(draft, comment);
    return true;
  };

  const find = async (): Promise<boolean> => {
    // Without an answer, the next news of the stream or the next press brings another look.
    const arrived = user && (await findArrived(posting(issue, user, draft)).catch(() => undefined));
    if (!arrived) return false;
    addMentioned(arrived.text);
    takeOut(draft, arrived);
    return true;
  };

  const mutationKey = ['send-comment', draft];
  const { mutate } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    mutationFn: (work: () => Promise<boolean>) => work(),
    onSuccess: (isSent) => {
      if (isSent && isEmpty(draft)) onSent?.();
    },
  });
  return {
    send: () => mutate(post),
    /** For a comment that may have arrived without a reply. Posts nothing. */
    lookForArrived: () => mutate(find),
    isSending: useIsMutating({ mutationKey }) > 0,
  };
}
