import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { capsFirstLetter } from '@/services/text';
import { color, routerFonts } from '@/ui';

import { type NotificationEvent } from './notification-queries';

// Drawn without the kit's styles, like all rows of long lists.

interface Props {
  event: NotificationEvent;
  onPress: (event: NotificationEvent) => void;
}

/** Leads to its issue, if it is about one. */
export function NotificationCard({ event, onPress }: Props) {
  const { LL } = useI18nContext();
  const { content, entityId, read, timestamp } = event;
  const look = [styles.card, !read && styles.unread];
  const texts = (
    <>
      <TriangleAlert size={20} color={read ? color.neutralGray600 : color.primary500} />
      <View style={styles.wide}>
        <Text style={styles.title}>{capsFirstLetter(content?.title, true)}</Text>
        {!!content?.body && <Text style={styles.body}>{content.body}</Text>}
        <View style={styles.end}>
          {!read && <Text style={styles.mark}>{LL.notification.unread()}</Text>}
          {!!timestamp && <Text style={styles.time}>{dayjs(timestamp).fromNow()}</Text>}
        </View>
      </View>
    </>
  );
  if (!entityId) return <View style={look}>{texts}</View>;
  return (
    <Pressable role="button" style={({ pressed }) => [look, pressed && styles.pressed]} onPress={() => onPress(event)}>
      {texts}
    </Pressable>
  );
}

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
