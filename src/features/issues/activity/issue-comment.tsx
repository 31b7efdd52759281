import X from 'lucide-react-native/icons/x';
import { memo, useEffect, useEffectEvent } from 'react';

import { type Issue } from '@/domain/issue';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, color, Text, XStack } from '@/ui';

import { changeCommentDraft, noParent, useCommentDraft } from './comment-draft';
import { CommentSheet } from './comment-sheet';
import { useMessageCount } from './issue-messages';
import { useSendComment } from './send-comment';

export const commentDraftOf = (issueID: string) => `comment/${issueID}`;

interface Props {
  selectedIssue: Issue;
  isOpen: boolean;
  onClose: () => void;
  onSent: () => void;
}

/** The sheet in which a comment is written. */
export const IssueComment = memo(function IssueComment({ selectedIssue, isOpen, onClose, onSent }: Props) {
  const texts = useI18nContext().LL.issue.issues.issueActivity;
  const draft = commentDraftOf(selectedIssue.issueID);
  const { send, lookForArrived, isSending } = useSendComment({
    issue: selectedIssue,
    draft,
    onSent: () => {
      onClose();
      onSent();
    },
  });
  const { data: user } = useAuthedUser();
  const written = useCommentDraft(draft);

  // One of them may be the comment to which no answer came back.
  const ownMessages = useMessageCount(selectedIssue.issueID, user?.userID);
  const look = useEffectEvent(lookForArrived);
  useEffect(() => look(), [ownMessages]);

  return (
    <CommentSheet
      title={texts.addComment()}
      placeholder={`${texts.addAComment()}...`}
      draft={draft}
      isOpen={isOpen}
      onClose={onClose}
      isSending={isSending}
      onSubmit={send}
    >
      {!!written.parent.parentCommentUserName && (
        <ReplyPreview draft={draft} name={written.parent.parentCommentUserName} text={written.parent.parentComment} />
      )}
    </CommentSheet>
  );
});

/** Whom this comment answers. */
function ReplyPreview({ draft, name, text }: { draft: string; name: string; text: string }) {
  const { LL } = useI18nContext();
  return (
    <XStack ai="center" gap="$tw2" px="$tw3" br="$tw2" bg="$neutralGray50">
      <Text f={1} numberOfLines={1}>
        <Text bold>{LL.issue.issues.issueActivity.replyingTo()} </Text>
        <Text bold color="$primary">
          {name} :{' '}
        </Text>
        {text}
      </Text>
      <Button
        variant="ghost"
        px="$tw2"
        aria-label={LL.common.cancel()}
        onPress={() => changeCommentDraft(draft, { parent: noParent })}
      >
        <X size={16} color={color.neutralGray600} />
      </Button>
    </XStack>
  );
}
