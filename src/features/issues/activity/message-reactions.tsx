import SmilePlus from 'lucide-react-native/icons/smile-plus';
import { useState } from 'react';
import { Pressable, StyleSheet, Text as PlainText } from 'react-native';

import { type MessageReaction, type ReactionName } from '@/domain/issue-message';
import { isReactionOf, reactionEmojis, reactionNames, type Reactions } from '@/domain/message-reactions';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { color, ListItem, Sheet } from '@/ui';
import { plainText } from '@/ui/plain-look';
import { chosenState } from '@/ui/pressable';

/** Offers the reactions, once it is pressed. */
export function EmojiDropdown({ onSelect }: { onSelect: (name: ReactionName) => void }) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label={LL.issue.issues.issueActivity.react()}
        aria-expanded={isOpen}
        style={styles.choice}
        onPress={() => setIsOpen(!isOpen)}
      >
        <SmilePlus size={20} color={color.neutralGray600} />
      </Pressable>
      {isOpen &&
        reactionNames.map((name) => (
          <Pressable
            key={name}
            role="button"
            aria-label={reactionEmojis[name]}
            style={styles.choice}
            onPress={() => {
              setIsOpen(false);
              onSelect(name);
            }}
          >
            <PlainText style={styles.emoji}>{reactionEmojis[name]}</PlainText>
          </Pressable>
        ))}
    </>
  );
}

interface Props {
  reactions: Reactions;
  onSelect: (name: ReactionName) => void;
}

/** How often each reaction was chosen. A press adds the person's own or takes it away, a long one tells who reacted. */
export function IssueReactionList({ reactions, onSelect }: Props) {
  const { data: user } = useAuthedUser();
  const [shown, setShown] = useState<ReactionName>();
  return (
    <>
      {reactionNames.map((name) => {
        const list = reactions[name] ?? [];
        if (list.length === 0) return null;
        const isOwn = !!user && list.some((reaction) => isReactionOf(user, reaction));
        const label = `${reactionEmojis[name]} ${list.length}`;
        return (
          <Pressable
            key={name}
            role="button"
            {...chosenState(isOwn)}
            aria-label={`${label}: ${list.map(({ userName }) => userName).join(', ')}`}
            style={styles.target}
            onPress={() => onSelect(name)}
            onLongPress={() => setShown(name)}
          >
            <PlainText style={[plainText, styles.chip, isOwn && styles.own]}>{label}</PlainText>
          </Pressable>
        );
      })}
      {shown && (
        <IssueReactionListSheet name={shown} users={reactions[shown] ?? []} onClose={() => setShown(undefined)} />
      )}
    </>
  );
}

function IssueReactionListSheet({
  name,
  users,
  onClose,
}: {
  name: ReactionName;
  users: MessageReaction[];
  onClose: () => void;
}) {
  const { LL } = useI18nContext();
  return (
    <Sheet modal open onOpenChange={onClose} snapPoints={[50]} disableDrag>
      <Sheet.Overlay />
      <Sheet.Frame>
        <Sheet.Header>
          <Sheet.Title>
            {reactionEmojis[name]} {LL.issue.issues.issueActivity.reactedBy()}
          </Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <Sheet.ScrollView>
          {users.map(({ userID, userName }) => (
            <ListItem key={userID} py="$tw3">
              <ListItem.Text>{userName || LL.issue.issues.issueActivity.unknownUser()}</ListItem.Text>
            </ListItem>
          ))}
        </Sheet.ScrollView>
      </Sheet.Frame>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  choice: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 20, lineHeight: 28 },
  target: { minWidth: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  chip: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 4,
    overflow: 'hidden',
    backgroundColor: color.neutralGray100,
  },
  own: { backgroundColor: '#eae9f9' },
});
