/*
 * Draws one notification as a row with a sign, its title and body, and a last line with the unread
 * mark and its age. Whether it was read decides the sign, the background and the mark. The same
 * content goes into a plain view or into a pressable one, which hands the whole event to onPress.
 */
import { Pressable, StyleSheet, View } from 'react-native';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { capsFirstLetter } from '@/services/text';
import { color, routerFonts } from '@/ui';
import { lineSign } from '@/ui/line-sign';
import { PlainText, PlainView } from '@/ui/plain-views';

import { type NotificationEvent } from './notification-queries';

// Drawn without the kit's styles, like all rows of long lists.

// Lucide's "triangle-alert" (lucide.dev, ISC License).
const warning = ['m21.73 18-8-14a2 2 0 0 0-3.48 0l-8 14A2 2 0 0 0 4 21h16a2 2 0 0 0 1.73-3', 'M12 9v4', 'M12 17h.01'];
/**
 * Both signs are made once, outside the card. Made while rendering, they would be new component
 * types each time, and React would mount them anew.
 */
const ReadSign = lineSign(20, color.neutralGray600, ...warning);
const UnreadSign = lineSign(20, color.primary500, ...warning);

interface Props {
  event: NotificationEvent;
  onPress: (event: NotificationEvent) => void;
}

/** Leads to its issue, if it is about one. */
export function NotificationCard({ event, onPress }: Props) {
  const { LL } = useI18nContext();
  const { content, entityId, read, timestamp } = event;
  // Later styles win, so unread covers the card's background and pressed covers both. An event
  // without a value for read counts as unread.
  const look = [styles.card, !read && styles.unread];
  // The double negations turn an empty body or a missing timestamp into false, which draws
  // nothing; without them the bare value would become a child of the view.
  const texts = (
    <>
      {read ? <ReadSign /> : <UnreadSign />}
      <PlainView style={styles.wide}>
        <PlainText style={styles.title}>{capsFirstLetter(content?.title, true)}</PlainText>
        {!!content?.body && <PlainText style={styles.body}>{content.body}</PlainText>}
        <PlainView style={styles.end}>
          {!read && <PlainText style={styles.mark}>{LL.notification.unread()}</PlainText>}
          {!!timestamp && <PlainText style={styles.time}>{dayjs(timestamp).fromNow()}</PlainText>}
        </PlainView>
      </PlainView>
    </>
  );
  // Without an entityId there is nothing to open, so the row takes neither presses nor the role of
  // a button.
  if (!entityId) return <View style={look}>{texts}</View>;
  return (
    <Pressable role="button" style={({ pressed }) => [look, pressed && styles.pressed]} onPress={() => onPress(event)}>
      {texts}
    </Pressable>
  );
}

/**
 * In wide, minWidth 0 lets the texts shrink to the room beside the sign. The mark fills its line
 * and so pushes the time to the right; on a read row, where there is no mark, flex-end does that.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderColor: color.neutralGray200,
    backgroundColor: color.shade0,
  },
  unread: { backgroundColor: color.primary50 },
  pressed: { backgroundColor: color.primary100 },
  wide: { flex: 1, minWidth: 0, gap: 2 },
  title: { ...routerFonts.bold, fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  body: { ...routerFonts.regular, fontSize: 13.5, lineHeight: 20, color: color.neutralGray800 },
  end: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
  mark: { ...routerFonts.bold, flex: 1, fontSize: 12, lineHeight: 18, color: color.primary700 },
  time: { ...routerFonts.regular, fontSize: 12, lineHeight: 18, color: color.neutralGray700 },
});
