import { useMutation } from '@tanstack/react-query';
import Reply from 'lucide-react-native/icons/reply';
import { useState } from 'react';

import { type ReactionName } from '@/domain/issue-message';
import { toggleReaction } from '@/domain/message-reactions';
import { issueRepository } from '@/features/issues/data/issue-repository';
import { IssueAttachments } from '@/features/issues/details/issue-attachments';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { queryClient } from '@/services/query/query-client';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, Card, color, Spinner, Text, XStack, YStack } from '@/ui';
import { Linkify } from '@/ui/linkify';

import { type ParentComment } from './comment-draft';
import { ExpandableIssueMessage } from './expandable-issue-message';
import { getAttachments, type StreamedMessage } from './issue-messages';
import { MessageHeader } from './message-header';
import { EmojiDropdown, IssueReactionList } from './message-reactions';
import { describeApproval, describeStatusChange } from './message-text';

const HOUR = 3_600_000;

/** The text in the person's language, which stays for two days. */
function useTranslateIssueMessage({ key, message = '' }: StreamedMessage) {
  const { LL, locale } = useI18nContext();
  const { translationErrorHeader, translationErrorDesc } = LL.issue.issueMessage.translate;
  const { data, ...rest } = useMutation({
    mutationFn: () =>
      queryClient.fetchQuery({
        queryKey: ['issue-message-translation', key, message, locale],
        queryFn: async () =>
          (await issueRepository.getIssueTranslationMessage({
            comment: message,
            issue_message_id: key,
            target_language: locale,
          })) ?? message,
        staleTime: Infinity,
        gcTime: 48 * HOUR,
      }),
    meta: { errorMessage: translationErrorHeader(), errorAdvice: translationErrorDesc() },
  });
  return { ...rest, translation: data };
}

function useReact({ key, issueId, reactions }: StreamedMessage) {
  const { data: user } = useAuthedUser();
  const { mutate, isPending } = useMutation({
    mutationFn: (name: ReactionName) =>
      issueRepository.updateIssueMessage({
        issueId,
        messageKey: key,
        reactions: toggleReaction(reactions, name, user!),
      }),
  });
  // A second press would send the same again: the first one shows when the stream tells of it.
  return (name: ReactionName) => user && !isPending && mutate(name);
}

interface Props {
  message: StreamedMessage;
  /** Given where comments are answered and reacted to. */
  onReply?: (parent: ParentComment) => void;
  onShowParent: (key: string) => void;
}

/** One message of an issue: a comment, or what has been done. */
export function IssueMessage({ message, onReply, onShowParent }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueActivity;
  const { parentComment, parentCommentKey = '', parentCommentUserName, createdByName } = message;
  const { runWithConnectivityCheck } = useConnectivity();
  const { translation, isPending, mutate: translate } = useTranslateIssueMessage(message);
  const [isTranslated, setIsTranslated] = useState(false);
  const react = useReact(message);
  const text = (isTranslated && translation) || (message.message ?? '');
  const isComment = message.messageType === 'comment';
  const attachments = getAttachments(message);

  const toggleTranslation = () => {
    if (isTranslated || translation || !message.message) setIsTranslated(!isTranslated);
    else runWithConnectivityCheck(() => translate(undefined, { onSuccess: () => setIsTranslated(true) }))();
  };

  return (
    <Card br="$tw2" p="$tw3" gap="$tw2" mx="$tw4" my="$tw1.5" elevate>
      {!!parentCommentUserName && !!parentComment && (
        <Quote name={parentCommentUserName} text={parentComment} onPress={() => onShowParent(parentCommentKey)} />
      )}
      <MessageHeader message={message} />
      <ExpandableIssueMessage maxLines={isComment ? 12 : 3} header={<MessageHeader message={message} />}>
        <Content message={message} text={text} />
      </ExpandableIssueMessage>
      <Button
        variant="ghost"
        als="flex-start"
        p={0}
        disabled={isPending}
        icon={isPending && <Spinner />}
        onPress={toggleTranslation}
      >
        <Button.Text p={0} fontSize="$caption" fontWeight="$regular" color="$neutralGray600">
          {isTranslated
            ? LL.issue.issueMessage.translate.seeOriginal()
            : LL.issue.issueMessage.translate.seeTranslation()}
        </Button.Text>
      </Button>
      {!isComment && (
        <Text caption gray fontStyle="italic">
          -- {texts.autoGenMsg()} --
        </Text>
      )}
      {attachments.length > 0 && <IssueAttachments attachmentsURL={attachments} />}
      {onReply && (
        <XStack ai="center" gap="$tw2" flexWrap="wrap">
          <EmojiDropdown onSelect={runWithConnectivityCheckFor(react)} />
          <IssueReactionList reactions={message.reactions ?? {}} onSelect={runWithConnectivityCheckFor(react)} />
          <Button
            variant="ghost"
            px="$tw2"
            onPress={() =>
              onReply({
                parentComment: message.message ?? '',
                parentCommentKey: message.key,
                parentCommentUserName: createdByName || texts.unknownUser(),
              })
            }
          >
            {texts.reply()}
          </Button>
        </XStack>
      )}
    </Card>
  );

  function runWithConnectivityCheckFor(action: (name: ReactionName) => unknown) {
    return (name: ReactionName) => runWithConnectivityCheck(() => action(name))();
  }
}

/** What this comment answers. A press leads there. */
function Quote({ name, text, onPress }: { name: string; text: string; onPress: () => void }) {
  return (
    <XStack
      role="button"
      tabIndex={0}
      cursor="pointer"
      ai="center"
      gap="$tw2"
      px="$tw2"
      py="$tw1.5"
      br="$tw1"
      bg="$neutralGray100"
      onPress={onPress}
    >
      <Reply size={16} color={color.primary} />
      <Text caption f={1} numberOfLines={1}>
        <Text caption color="$primary">
          {name} :{' '}
        </Text>
        {text}
      </Text>
    </XStack>
  );
}

function Content({ message, text }: { message: StreamedMessage; text: string }) {
  const { LL } = useI18nContext();
  const { messageType, entity } = message;
  if (messageType === 'status') {
    return (
      <Text>
        {describeStatusChange(message, LL.issue.issueMessage).map(({ text: piece, isStatus }, place) => (
          <Text key={place} bold={isStatus}>
            {piece}
          </Text>
        ))}
      </Text>
    );
  }
  if (messageType === 'approval-user' || messageType === 'approval-system') {
    return <Text>{describeApproval(message, LL.issue.issueMessage)}</Text>;
  }
  if (messageType !== 'create') return <Linkify text={text} />;
  const name = String(Object.values(Object(entity?.payload) as object)[0] ?? '');
  return (
    <YStack gap="$tw1">
      <Text>
        {name} {LL.issue.issueMessage.create.add()}
      </Text>
      {!!text && (
        <>
          <Text bold>{LL.issue.issues.issueActivity.comments()}:</Text>
          <Linkify text={text} />
        </>
      )}
    </YStack>
  );
}
