import Reply from 'lucide-react-native/icons/reply';
import { memo, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text as PlainText, View } from 'react-native';

import { type ReactionName } from '@/domain/issue-message';
import { isReactionOf, type Reactions, toggleReaction } from '@/domain/message-reactions';
import { issueRepository } from '@/features/issues/data/issue-repository';
import { IssueAttachments, type ShownFile } from '@/features/issues/details/issue-attachments';
import { useI18nContext } from '@/i18n/i18n-context';
import { type Locale } from '@/i18n/locales';
import { confirmed } from '@/services/api/confirmed';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { queryOptions, useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { color, routerFonts, Text, YStack } from '@/ui';
import { Linkify } from '@/ui/linkify';
import { plainText } from '@/ui/plain-look';

import { type ParentComment } from './comment-draft';
import { ExpandableIssueMessage } from './expandable-issue-message';
import { fetchIssueMessages, getAttachments, type StreamedMessage } from './issue-messages';
import { MessageHeader } from './message-header';
import { EmojiDropdown, IssueReactionList } from './message-reactions';
import { describeApproval, describeStatusChange } from './message-text';

const HOUR = 3_600_000;

/** It stays for two days. */
const translationQuery = (key: string, message: string, locale: Locale) =>
  queryOptions({
    queryKey: ['issue-message-translation', key, message, locale],
    queryFn: async () => {
      const request = { comment: message, issue_message_id: key, target_language: locale };
      return (await issueRepository.getIssueTranslationMessage(request)) ?? message;
    },
    staleTime: Infinity,
    gcTime: 48 * HOUR,
  });

/** The text in the person's language. */
function useTranslateIssueMessage({ key, message = '' }: StreamedMessage) {
  const { LL, locale } = useI18nContext();
  const { translationErrorHeader, translationErrorDesc } = LL.issue.issueMessage.translate;
  const { data, ...rest } = useMutation({
    mutationFn: () => queryClient.fetchQuery(translationQuery(key, message, locale)),
    meta: { errorMessage: translationErrorHeader, errorAdvice: translationErrorDesc },
  });
  return { ...rest, translation: data };
}

function useReact({ key, issueId, reactions }: StreamedMessage) {
  const { data: user } = useAuthedUser();
  const { mutate, isPending } = useMutation({
    mutationFn: (name: ReactionName) => {
      const { organizationID } = user!;
      const changed = toggleReaction(reactions, name, user!);
      const isOwnIn = (all: Reactions = {}) => all[name]?.some((reaction) => isReactionOf(user!, reaction)) === true;
      return confirmed(
        () => issueRepository.updateIssueMessage({ issueId, messageKey: key, reactions: changed }),
        async () => {
          const present = (await fetchIssueMessages(organizationID, issueId)).find((one) => one.key === key);
          return present !== undefined && isOwnIn(present.reactions) === isOwnIn(changed);
        },
      );
    },
  });
  // A second press would send the same again: the first one shows when the stream tells of it.
  return (name: ReactionName) => user && !isPending && mutate(name);
}

interface Props {
  message: StreamedMessage;
  /** Given where comments are answered and reacted to. */
  onReply?: (parent: ParentComment) => void;
  onShowParent: (key: string) => void;
  onShowFile: (file: ShownFile) => void;
}

/** One message of an issue: a comment, or what has been done. One more of them leaves the others as they are. */
export const IssueMessage = memo(function IssueMessage({ message, onReply, onShowParent, onShowFile }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueActivity;
  const { parentComment, parentCommentKey = '', parentCommentUserName, createdByName } = message;
  const { runWithConnectivityCheck } = useConnectivity();
  const { translation, isPending, mutate: translate } = useTranslateIssueMessage(message);
  const [isTranslated, setIsTranslated] = useState(false);
  const react = useReact(message);
  const text = (isTranslated && translation) || (message.message ?? '');
  const isComment = message.messageType === 'comment';
  /** Whether a person wrote it, who wants it read. */
  const isSaid = isComment || message.messageType === 'create';
  const attachments = getAttachments(message);

  const toggleTranslation = () => {
    if (isTranslated || translation || !message.message) setIsTranslated(!isTranslated);
    else runWithConnectivityCheck(() => translate(undefined, { onSuccess: () => setIsTranslated(true) }))();
  };

  return (
    <View style={styles.card}>
      {!!parentCommentUserName && !!parentComment && (
        <Quote name={parentCommentUserName} text={parentComment} onPress={() => onShowParent(parentCommentKey)} />
      )}
      <MessageHeader message={message} />
      <ExpandableIssueMessage maxLines={isSaid ? 12 : 3} header={<MessageHeader message={message} />}>
        <Content message={message} text={text} />
      </ExpandableIssueMessage>
      <Pressable role="button" disabled={isPending} style={styles.translation} onPress={toggleTranslation}>
        <PlainText style={styles.link}>
          {isTranslated
            ? LL.issue.issueMessage.translate.seeOriginal()
            : LL.issue.issueMessage.translate.seeTranslation()}
        </PlainText>
        {isPending && <ActivityIndicator size={12} color={color.primary} />}
      </Pressable>
      {!isComment && <PlainText style={styles.note}>-- {texts.autoGenMsg()} --</PlainText>}
      {attachments.length > 0 && <IssueAttachments attachmentsURL={attachments} onShow={onShowFile} />}
      {onReply && (
        <View style={styles.row}>
          <EmojiDropdown onSelect={runWithConnectivityCheckFor(react)} />
          <IssueReactionList reactions={message.reactions ?? {}} onSelect={runWithConnectivityCheckFor(react)} />
          <Pressable
            role="button"
            onPress={() =>
              onReply({
                parentComment: message.message ?? '',
                parentCommentKey: message.key,
                parentCommentUserName: createdByName || texts.unknownUser(),
              })
            }
          >
            <PlainText style={styles.reply}>{texts.reply()}</PlainText>
          </Pressable>
        </View>
      )}
    </View>
  );

  function runWithConnectivityCheckFor(action: (name: ReactionName) => unknown) {
    return (name: ReactionName) => runWithConnectivityCheck(() => action(name))();
  }
});

/** What this comment answers. A press leads there. */
function Quote({ name, text, onPress }: { name: string; text: string; onPress: () => void }) {
  return (
    <Pressable role="button" style={styles.quote} onPress={onPress}>
      <Reply size={16} color={color.primary} />
      <PlainText numberOfLines={1} style={styles.caption}>
        <PlainText style={styles.name}>{name} : </PlainText>
        {text}
      </PlainText>
    </Pressable>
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

// Drawn without the kit's styles: a comment shall be there at once.
const caption = { ...plainText, fontSize: 12, lineHeight: 18 };
const styles = StyleSheet.create({
  card: {
    gap: 8,
    marginHorizontal: 16,
    marginVertical: 6,
    padding: 12,
    borderRadius: 8,
    backgroundColor: color.shade0,
    boxShadow: '0 1px 6px #00000026',
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4, marginVertical: -4 },
  // As high as a finger needs it: the space around the text belongs to it.
  translation: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 44,
    marginVertical: -13,
  },
  quote: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 8,
    height: 44,
    borderRadius: 4,
    backgroundColor: color.neutralGray100,
  },
  caption: { ...caption, flex: 1, minWidth: 0 },
  name: { color: color.primary },
  link: { ...caption, color: color.neutralGray600 },
  note: { ...caption, fontStyle: 'italic', color: color.neutralGray500 },
  reply: { ...plainText, ...routerFonts.bold, lineHeight: 44, paddingHorizontal: 8 },
});
