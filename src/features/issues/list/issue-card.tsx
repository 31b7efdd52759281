/*
 * Draws one issue as a card that can be pressed, from its number and check box down to its site
 * and due date. The card keeps no state. It passes the issue's ID to both handlers, so a list can
 * give the same two functions to all its cards. Colours and labels come from issue-looks, and the
 * pictures are shared components from card-signs.
 */
import { Pressable, StyleSheet } from 'react-native';

import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { PriorityBadge } from '@/features/issues/fields/priority-badge';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, routerFonts } from '@/ui';
import { CheckMark } from '@/ui/check-mark';
import { PlainText, PlainView, PlainWords } from '@/ui/plain-views';

import { flags, PersonSign, PlaceSign, TimeSign } from './card-signs';
import { getStatusColor, getTypeLook } from './issue-looks';

// Drawn without the kit's styles: a list has hundreds of cards, and scrolling must not wait for them.

interface Props {
  issue: Issue;
  onPress: (issueID: string) => void;
  /** Ticked or not; nothing while no issues are chosen. */
  isSelected?: boolean;
  onToggle: (issueID: string) => void;
}

/** One issue in the list. */
export function IssueCard({ issue, onPress, isSelected, onToggle }: Props) {
  const { LL } = useI18nContext();
  // The number may be missing, and toUpperCase() below needs a string.
  const { issueID, issueSequenceID = '', questionText, status, unreadStatus, severity } = issue;
  const isGeneric = issue.type === IssueTypeEnum.GENERIC;
  const siteName = issue.site?.name;
  // Without a name the sign is left out, but the empty text is still drawn: its flex pushes the
  // type to the right end.
  const assignee = issue.assignedTo ? issue.assignedTo.name : '';
  const type = getTypeLook(issue, LL);
  // Any severity but 'red' gives yellow here, even a missing one. That shows nowhere, as the flag
  // is drawn only if there is a severity.
  const flag = severity === 'red' ? 'red' : 'yellow';
  const Flag = flags[flag];
  // A generic issue is headed by its question, the others by their site. Their question gets a
  // line of its own below, which a generic issue leaves out so as not to show it twice.
  const title = isGeneric ? questionText : siteName;

  // The check box is a Pressable inside another. The inner one takes the touch, so ticking doesn't
  // also call onPress.
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.card, unreadStatus && styles.unread, pressed && styles.pressed]}
      onPress={() => onPress(issueID)}
    >
      <PlainView style={styles.row}>
        {unreadStatus && <PlainText style={styles.mark}>•</PlainText>}
        <PlainText style={styles.wideCaption}>{issueSequenceID.toUpperCase()}</PlainText>
        {isSelected !== undefined && (
          <Pressable
            role="checkbox"
            aria-checked={isSelected}
            aria-label={[issueSequenceID, questionText].join(' ')}
            hitSlop={12}
            onPress={() => onToggle(issueID)}
          >
            <CheckMark isChecked={isSelected} />
          </Pressable>
        )}
      </PlainView>
      <PlainView style={styles.row}>
        <PriorityBadge isAlone priority={issue.priorityV2?.key} />
        {!isGeneric && !!questionText && severity && <Flag aria-label={LL.questionnaire.flag[flag]()} />}
        <PlainText numberOfLines={2} style={styles.title}>
          {title}
        </PlainText>
        <PlainText style={styles.strong} color={getStatusColor(status)}>
          {status ? textForCode(LL.common, status) : '-'}
        </PlainText>
      </PlainView>
      {!isGeneric && !!questionText && (
        <PlainText numberOfLines={2} style={styles.caption}>
          <PlainWords style={styles.strong}>Q: </PlainWords>
          {questionText}
        </PlainText>
      )}
      <PlainView style={styles.line} />
      <PlainView style={styles.row}>
        {!!assignee && <PersonSign />}
        <PlainText numberOfLines={1} style={styles.wideCaption}>
          {assignee}
        </PlainText>
        <PlainText style={styles.strong} color={type.color}>
          {type.label}
        </PlainText>
      </PlainView>
      <PlainView style={styles.row}>
        {!!siteName && <PlaceSign />}
        <PlainText numberOfLines={1} style={styles.wideCaption}>
          {siteName}
        </PlainText>
        <TimeSign />
        <PlainText style={styles.caption}>{describeDueDate(issue.dueDate)}</PlainText>
      </PlainView>
    </Pressable>
  );
}

function describeDueDate(dueDate: Issue['dueDate']): string {
  if (!dueDate) return '-';
  // dayjs would turn 'N/A' into 'Invalid Date', so it is passed through. A real date such as
  // 2026-03-04T03:30:00.000Z reads '04 Mar 2026 03:30' where the local time is UTC.
  return dueDate === 'N/A' ? dueDate : dayjs(dueDate).format('DD MMM YYYY HH:mm');
}

const caption = { ...routerFonts.regular, fontSize: 12, lineHeight: 18, color: color.neutralGray800 };

/**
 * An unread card has a border of 2 and a padding of 10, together the 12 that a read card has as
 * padding, so its content doesn't move when it is read. The mark's lineHeight of 18 matches the
 * caption's and keeps the larger font from making the row higher.
 */
const styles = StyleSheet.create({
  card: {
    gap: 4,
    marginHorizontal: 16,
    marginVertical: 6,
    padding: 12,
    borderRadius: 8,
    backgroundColor: color.shade0,
    boxShadow: '0 1px 6px #00000026',
  },
  unread: { borderWidth: 2, borderColor: color.tertiary, padding: 10 },
  pressed: { backgroundColor: color.primary50 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  mark: { fontSize: 24, lineHeight: 18, color: color.tertiary },
  caption,
  wideCaption: { ...caption, flex: 1, minWidth: 0 },
  strong: { ...routerFonts.bold, fontSize: 12, lineHeight: 18, color: color.neutralGray800 },
  title: { ...routerFonts.bold, fontSize: 14, lineHeight: 21, color: color.neutralGray800, flex: 1, minWidth: 0 },
  line: { height: 1, marginVertical: 4, backgroundColor: color.neutralGray200 },
});
