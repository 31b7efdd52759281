/*
 * Shows the messages of an issue as a list that can be filtered and sorted, with a bar below for
 * writing comments. The stream comes from the parent, which tells whether listening failed and how
 * to try again; the messages themselves are read by the issue's ID and arranged by the chosen type
 * and order. Replying and writing both open the same comment sheet, and what is typed there goes
 * through the draft of this issue, which the bar shows too. Once a comment is sent, the list
 * scrolls to its newest end.
 */
import { type FlashListRef } from '@shopify/flash-list';
import ArrowDownWideNarrow from 'lucide-react-native/icons/arrow-down-wide-narrow';
import ArrowUpWideNarrow from 'lucide-react-native/icons/arrow-up-wide-narrow';
import Info from 'lucide-react-native/icons/info';
import SendHorizontal from 'lucide-react-native/icons/send-horizontal';
import { memo, useCallback, useMemo, useRef, useState } from 'react';

import { type Issue } from '@/domain/issue';
import { replaceUserIds } from '@/domain/mentions';
import { ChipRow } from '@/features/filtering/chip-row';
import { ListNotice } from '@/features/filtering/list-notice';
import { AttachmentViewer, type ShownFile } from '@/features/issues/details/issue-attachments';
import { QuickResolveButton } from '@/features/issues/details/quick-resolve-button';
import { useI18nContext } from '@/i18n/i18n-context';
import { useNetworkState } from '@/platform/network-state';
import { Button, color, ListEmptyItem, Text, VirtualList, XStack, YStack } from '@/ui';

import { changeCommentDraft, type ParentComment, useCommentDraft } from './comment-draft';
import { commentDraftOf, IssueComment } from './issue-comment';
import { IssueMessage } from './issue-message';
import {
  type ActivitySort,
  type ActivityTypes,
  arrangeMessages,
  type IssueStream,
  type StreamedMessage,
  useIssueMessages,
} from './issue-messages';

/**
 * Stands in until the messages have loaded. To the list this looks like an issue without messages,
 * which is why Emptiness gets isLoaded as well.
 */
const noMessages: StreamedMessage[] = [];

interface Props {
  selectedIssue: Issue;
  stream: IssueStream;
}

/** How far from its beginning the list still counts as being there, in points. */
const TOP = 50;

/** What is said about an issue and done to it, live. One more message draws only the list anew. */
export function IssueActivity({ selectedIssue, stream: { isFailed, listenAgain } }: Props) {
  const { issueID } = selectedIssue;
  const [activityType, setActivityType] = useState<ActivityTypes>('all');
  const [activitySort, setActivitySort] = useState<ActivitySort>('newest');
  const [isWriting, setIsWriting] = useState(false);
  const [shownFile, setShownFile] = useState<ShownFile>();
  const messages = useIssueMessages(issueID);
  // Opening the sheet, picking a file or passing the top while scrolling draws this component
  // anew; the memo keeps the messages from being arranged again each time.
  const shown = useMemo(
    () => arrangeMessages(messages ?? noMessages, activityType, activitySort),
    [messages, activityType, activitySort],
  );
  const list = useRef<FlashListRef<StreamedMessage>>(null);
  /** There, new messages push the others down. Elsewhere the list keeps its place. */
  const [isAtTop, setIsAtTop] = useState(true);
  // Only among comments can one reply or write: with the other types the messages get no onReply,
  // and the bar is left out.
  const isDiscussing = activityType === 'comments';

  const reply = useCallback(
    (parent: ParentComment) => {
      // The parent goes into the draft and not into state, so it belongs to the text and is still
      // there when the sheet is closed and opened again.
      changeCommentDraft(commentDraftOf(issueID), { parent });
      setIsWriting(true);
    },
    [issueID],
  );
  const showMessage = useCallback((key: string) => {
    // Looks in the data the list has now, not in shown, so this callback needs no dependencies and
    // stays the same when messages arrive. A key that isn't in the list, or a list that isn't
    // there yet, gives -1, and nothing scrolls.
    const index = list.current?.props.data?.findIndex((message) => message.key === key) ?? -1;
    if (index >= 0) void list.current?.scrollToIndex({ index, animated: true });
  }, []);
  const write = useCallback(() => setIsWriting(true), []);
  const stopWriting = useCallback(() => setIsWriting(false), []);
  const showNewest = useCallback(() => {
    // The newest message is at the top in one order and at the end in the other.
    if (activitySort === 'newest') list.current?.scrollToOffset({ offset: 0, animated: true });
    else void list.current?.scrollToEnd({ animated: true });
  }, [activitySort]);

  return (
    <YStack f={1}>
      <ActivityType
        activityType={activityType}
        onTypeChange={setActivityType}
        activitySort={activitySort}
        onSortChange={setActivitySort}
      />
      <YStack f={1} bg="$neutralGray50">
        <VirtualList
          // Another choice begins at its first message.
          key={`${activityType} ${activitySort}`}
          ref={list}
          data={shown}
          keyExtractor={({ key }) => key}
          getItemType={({ messageType }) => messageType}
          renderItem={({ item }) => (
            <IssueMessage
              key={item.key}
              message={item}
              onReply={isDiscussing ? reply : undefined}
              onShowParent={showMessage}
              onShowFile={setShownFile}
            />
          )}
          onScroll={({ nativeEvent }) => setIsAtTop(nativeEvent.contentOffset.y < TOP)}
          maintainVisibleContentPosition={{ disabled: isAtTop }}
          ListHeaderComponent={shown.length > 0 ? <TranslationInfo /> : null}
          ListEmptyComponent={<Emptiness isLoaded={messages !== undefined} isFailed={isFailed} onRetry={listenAgain} />}
          ListFooterComponent={shown.length > 0 ? <ListEnd isFailed={isFailed} onRetry={listenAgain} /> : null}
          keyboardShouldPersistTaps="handled"
        />
      </YStack>
      <YStack gap="$tw3" px="$tw4" pt="$tw3" pb="$tw4" bg="$shade0">
        {isDiscussing && <CommentBar draft={commentDraftOf(issueID)} onPress={write} />}
        <QuickResolveButton issue={selectedIssue} />
      </YStack>
      {shownFile && <AttachmentViewer {...shownFile} onClose={() => setShownFile(undefined)} />}
      <IssueComment selectedIssue={selectedIssue} isOpen={isWriting} onClose={stopWriting} onSent={showNewest} />
    </YStack>
  );
}

interface ActivityTypeProps {
  activityType: ActivityTypes;
  onTypeChange: (type: ActivityTypes) => void;
  activitySort: ActivitySort;
  onSortChange: (sort: ActivitySort) => void;
}

/** Chooses which messages are shown, and in which order. */
const ActivityType = memo(function ActivityType(props: ActivityTypeProps) {
  // The state setters passed in never change, so memo skips this row unless another type or order
  // is chosen.
  const { activityType, onTypeChange, activitySort, onSortChange } = props;
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueActivity;
  // Label and arrow tell the present order, and a press switches to the other: while 'newest' is
  // shown, it asks for 'oldest'.
  const isNewest = activitySort === 'newest';
  const Arrow = isNewest ? ArrowDownWideNarrow : ArrowUpWideNarrow;
  return (
    <XStack ai="center" gap="$tw2" pl="$tw3" pr="$tw4" py="$tw1">
      <ChipRow
        choices={[
          { value: 'all', label: LL.common.all() },
          { value: 'comments', label: texts.comments() },
          { value: 'history', label: texts.history() },
        ]}
        value={activityType}
        onPress={onTypeChange}
      />
      <Button variant="link" px={0} onPress={() => onSortChange(isNewest ? 'oldest' : 'newest')}>
        <Button.Icon>
          <Arrow size={16} />
        </Button.Icon>
        {isNewest ? texts.newest() : texts.oldest()}
      </Button>
    </XStack>
  );
});

function TranslationInfo() {
  const { LL } = useI18nContext();
  return (
    <XStack ai="center" gap="$tw2" px="$tw4" pt="$tw3" pb="$tw1">
      <Info size={16} color={color.neutralGray600} />
      <Text f={1} caption gray>
        {LL.issue.issueMessage.translate.translationInfo()}
      </Text>
    </XStack>
  );
}

interface NoticeProps {
  isFailed: boolean;
  onRetry: () => void;
}

/** Why no message is shown. */
function Emptiness({ isLoaded, isFailed, onRetry }: NoticeProps & { isLoaded: boolean }) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueActivity;
  // Compared with false on purpose: while the connection isn't known yet, this counts as loading
  // and not as offline.
  const isOffline = useNetworkState().connected === false;
  // Failure comes first, since a list that had loaded empty may be out of date once listening has
  // failed. Being offline matters only as long as nothing has loaded.
  if (isFailed) return <ListNotice state="failed" error={new Error(texts.errorAccess())} onRetry={onRetry} />;
  if (isLoaded) return <ListEmptyItem title={texts.noMessages()} description="" />;
  return <ListNotice state={isOffline ? 'offline' : 'loading'} onRetry={onRetry} />;
}

function ListEnd({ isFailed, onRetry }: NoticeProps) {
  const texts = useI18nContext().LL.issue.issues.issueActivity;
  // After a failure the messages already there stay, and the error with its retry stands below
  // them in place of the end mark.
  if (isFailed) return <ListNotice state="failed" error={new Error(texts.errorAccess())} onRetry={onRetry} />;
  return (
    <Text caption gray fontStyle="italic" ta="center" py="$tw4">
      -- {texts.endOfList()} --
    </Text>
  );
}

/** Shows the beginning of what is being written. */
const CommentBar = memo(function CommentBar({ draft, onPress }: { draft: string; onPress: () => void }) {
  const texts = useI18nContext().LL.issue.issues.issueActivity;
  // Read here and not in the parent, so a keystroke in the sheet draws this bar anew and not the
  // list. In turn memo spares the bar when a message arrives, as the draft's name and the callback
  // stay the same.
  const { text } = useCommentDraft(draft);
  const placeholder = `${texts.addAComment()}...`;
  return (
    <XStack
      role="button"
      tabIndex={0}
      aria-label={placeholder}
      cursor="pointer"
      ai="center"
      gap="$tw2"
      px="$tw3"
      py="$tw2.5"
      br="$tw1"
      borderWidth={1}
      boc="$neutralGray300"
      onPress={onPress}
    >
      <Text f={1} numberOfLines={1} gray={!text}>
        {replaceUserIds(text) || placeholder}
      </Text>
      <SendHorizontal size={18} color={color.primary} />
    </XStack>
  );
});
