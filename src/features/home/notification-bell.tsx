/*
 * Draws a bell button that opens the list of notifications, with a dot while some are unread. The
 * dot can't be heard, so the button's label says the same in words.
 */
import Bell from 'lucide-react-native/icons/bell';

import { useNotificationUnreadCountQuery } from '@/features/notification/unread-count';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Circle, color, View } from '@/ui';

export function NotificationBell() {
  const texts = useI18nContext().LL.notification;
  const { push } = useRouter();
  // Until a count has arrived it is taken as 0, so no dot shows.
  const { data: unread = 0 } = useNotificationUnreadCountQuery();
  // With nothing unread the second entry is `false` and gets filtered out, which leaves no
  // trailing comma.
  const names = [texts.notificationCenter(), unread !== 0 && texts.unread()];

  return (
    <Button
      variant="ghost"
      px="$tw2.5"
      aria-label={names.filter(Boolean).join(', ')}
      onPress={() => push('/notification/notification-list')}
    >
      <View>
        <Bell color={color.text} />
        {unread !== 0 && (
          // The white ring keeps the bell's outline clear of it.
          <Circle
            testID="unread-dot"
            pos="absolute"
            t={-6}
            r={-6}
            size={18}
            bg="$indicatorRed"
            borderWidth={3}
            boc="$shade0"
          />
        )}
      </View>
    </Button>
  );
}
