import { useIsMutating } from '@tanstack/react-query';

import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';
import { replaceUserIds } from '@/domain/mentions';
import { useAddMentioned } from '@/features/issues/data/issue-mutations';
import { issueRepository } from '@/features/issues/data/issue-repository';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { type AuthedUser } from '@/services/users/authed-user';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { changeCommentDraft, clearCommentDraft, type CommentDraft, getCommentDraft } from './comment-draft';
import { fetchIssueMessages, type StreamedMessage } from './issue-messages';

/** Whether this message is the one that the draft was sent as. */
export const isAttempt = ({ attempt }: CommentDraft, userID: string | undefined, message: StreamedMessage): boolean =>
  attempt !== undefined &&
  message.createdBy === userID &&
  Date.parse(message.createdAt) === Date.parse(attempt.createdAt) &&
  message.message === (JSON.parse(attempt.content) as { message: string }).message;

/** Sends a comment, unless the server has it already. */
async function postComment(issue: Issue, user: AuthedUser, name: string, attachments: string[]): Promise<void> {
  const draft = getCommentDraft(name);
  const message = replaceUserIds(draft.text);
  const content = JSON.stringify({ message, attachments, ...draft.parent });
  const last = draft.attempt?.content === content ? draft.attempt : undefined;
  if (last?.isSent) return;

  const { issueID, severity, status } = issue;
  const attempt = last ?? { content, createdAt: dayjs().format(), isSent: false };
  const arrived = last && (await fetchIssueMessages(user.organizationID, issueID));
  if (!arrived?.some((one) => isAttempt(draft, user.userID, one))) {
    changeCommentDraft(name, { attempt });
    await issueRepository.createIssueMessage({
      ...draft.parent,
      ...{ issueId: issueID, severity, status, message, messageType: 'comment', attachments },
      ...{ createdAt: attempt.createdAt, updatedAt: attempt.createdAt },
      ...{ createdBy: user.userID, createdByName: user.displayName },
      entity: { actionType: 'default', payload: '' },
      notificationOptions: { trigger: true, receiver: null, defaultMessage: true },
    });
  }
  changeCommentDraft(name, { attempt: { ...attempt, isSent: true } });
}

interface Options {
  issue: Issue;
  /** The name of text and files. */
  draft: string;
  /** What else has to succeed before the draft goes. After a failure it alone is repeated. */
  afterwards?: () => Promise<void>;
  onSent?: () => void;
}

/** Sends what was written about an issue; whom it mentions becomes a member. Whoever goes away meanwhile finds it sent. */
export function useSendComment({ issue, draft, afterwards, onSent }: Options) {
  const { data: user } = useAuthedUser();
  const [{ referenceKeys }, { clearAttachments }] = useUploadFileAttachment(draft);
  const addMentioned = useAddMentioned(issue);
  const mutationKey = ['send-comment', draft];
  const { mutate } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    mutationFn: async () => {
      if (!user) throw new Error('Nobody is signed in');
      await postComment(issue, user, draft, Object.values(referenceKeys));
      addMentioned(getCommentDraft(draft).text);
      await afterwards?.();
    },
    onSuccess: () => {
      clearCommentDraft(draft);
      clearAttachments();
      onSent?.();
    },
  });
  return { send: () => mutate(), isSending: useIsMutating({ mutationKey }) > 0 };
}
