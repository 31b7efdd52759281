import Bell from 'lucide-react-native/icons/bell';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Circle, color } from '@/ui';

import { useNotificationUnreadCountQuery } from './notification-unread-count';

export function NotificationBell() {
  const texts = useI18nContext().LL.notification;
  const { push } = useRouter();
  const { data: unread = 0 } = useNotificationUnreadCountQuery();
  const names = [texts.notificationCenter(), unread !== 0 && texts.unread()];

  return (
    <Button
      variant="ghost"
      px="$tw2.5"
      aria-label={names.filter(Boolean).join(', ')}
      onPress={() => push('/notification/notification-list')}
    >
      <Bell color={color.text} />
      {unread !== 0 && (
        <Circle
          testID="unread-dot"
          pos="absolute"
          t={2}
          r={2}
          size={18}
          bg="$indicatorRed"
          borderWidth={4}
          boc="$shade0"
        />
      )}
    </Button>
  );
}
