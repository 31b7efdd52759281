/*
 * Lets the person choose between all, read and unread notifications. The choice is kept in a
 * shared atom and not in this screen, so a press writes it there and applying has nothing left to
 * do but go back. Leaving in another way doesn't undo it either.
 */
import { useAtom } from 'jotai';

import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { ListItem } from '@/ui';
import { chosenState } from '@/ui/pressable';

import { FilterNotificationEnum, notificationFilterAtom } from './notification-queries';

const { ALL_NOTIFICATIONS, READ, UNREAD } = FilterNotificationEnum;

/** A choice holds at once: the list beneath follows it. */
export function NotificationFilterScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const [chosen, setChosen] = useAtom(notificationFilterAtom);
  const texts = LL.notification;
  // Built on each render, because the labels come from the current language; the values are what
  // is stored and compared.
  const choices = [
    { value: ALL_NOTIFICATIONS, label: texts.allNotifications() },
    { value: READ, label: texts.read() },
    { value: UNREAD, label: texts.unread() },
  ];
  // Resetting also leaves the screen, unlike pressing the first choice, which sets the same value
  // and stays.
  const reset = () => {
    setChosen(ALL_NOTIFICATIONS);
    back();
  };
  return (
    <FilterScreen title={texts.filterNotification()} onReset={reset} onApply={back}>
      <FilterSection title={LL.common.filterBy()}>
        {choices.map(({ value, label }) => (
          <ListItem key={value} py="$tw4" px="$tw6" onPress={() => setChosen(value)} {...chosenState(value === chosen)}>
            <ListItem.Text f={1}>{label}</ListItem.Text>
            {value === chosen && <ListItem.SelectIndicator />}
          </ListItem>
        ))}
      </FilterSection>
    </FilterScreen>
  );
}
