/*
 * Shows the notifications as a list that grows page by page, below a header with a close button
 * and the way to the filter. The rows come from `useNotificationsQuery`, which already marks what
 * was read here. A pressed row hands its event to `open`, which reports it as read and moves on to
 * the issue. The new state comes back through the shared cell behind the query, so the screen
 * keeps no copy of it.
 */
import X from 'lucide-react-native/icons/x';

import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { Button, color, Screen, ScreenHeader, Text, Title, XStack } from '@/ui';

import { NotificationCard } from './notification-card';
import { type NotificationEvent, useNotificationsQuery, useUpdateNotificationAsRead } from './notification-queries';
import { invalidateNotificationUnreadCountQuery } from './unread-count';

/** What the server has told the person lately. */
export function NotificationListScreen() {
  const { LL } = useI18nContext();
  const texts = LL.notification;
  const { push } = useRouter();
  const list = useNotificationsQuery();
  useFreshRows(list);
  const { mutate: markAsRead } = useUpdateNotificationAsRead();
  const { query, notifications, readStatus, restart } = list;

  const open = ({ eventId, entityId, read }: NotificationEvent) => {
    // `mutate` returns at once, so the issue opens without waiting for the server. An event
    // already read sends no second request.
    if (!read) markAsRead(eventId);
    // `entityId` may be undefined; the test checks that such an event offers no button, so it does
    // not get here by a press.
    push({ pathname: ROUTE[ROUTE_NAME.ISSUE_DETAILS], query: { issueID: entityId } });
  };
  // The next page is asked for while half a screen of rows is still below the view. Under a filter
  // other than `all`, the empty list has a title but no description.
  return (
    <Screen>
      <NotificationHeader />
      <ScrollingList
        header={<></>}
        bar={<></>}
        items={notifications}
        query={{ isRefetching: query.isRefetching, refetch: restart }}
        state={useListState(query)}
        offlineTexts={{ title: texts.offlineModeNotSupportedTitle(), description: texts.offlineModeNotSupportedDesc() }}
        emptyTexts={{
          title: texts.emptyNotificationTitle(),
          description: readStatus === 'all' ? texts.emptyNotificationDesc() : '',
        }}
        subject={readStatus}
        keyExtractor={({ eventId }) => eventId}
        renderItem={({ item }) => <NotificationCard event={item} onPress={open} />}
        onEndReachedThreshold={0.5}
        onEndReached={() => void loadMore(query)}
        ListFooterComponent={<NextPage query={query} />}
      />
    </Screen>
  );
}

/**
 * Stands outside the list, so closing and filtering stay within reach while the list loads, is
 * empty or has failed.
 */
function NotificationHeader() {
  const { LL } = useI18nContext();
  const { back, push } = useRouter();
  // Marks the unread count as stale and leaves without waiting for the new number.
  const close = () => {
    void invalidateNotificationUnreadCountQuery();
    back();
  };
  return (
    <>
      <ScreenHeader h="auto" pl="$tw4" pr="$tw2" pt="$tw2">
        <Title render="h1" f={1} numberOfLines={1}>
          {LL.notification.notificationCenter()}
        </Title>
        <Button variant="ghost" p="$tw3" aria-label={LL.common.close()} onPress={close}>
          <X size={24} color={color.text} />
        </Button>
      </ScreenHeader>
      <XStack ai="center" jc="space-between" px="$tw4" pb="$tw3" borderBottomWidth={1} boc="$neutralGray200">
        <Text gray>{LL.notification.latestNotification()}</Text>
        <Button variant="outlined" py="$tw1.5" px="$tw4" onPress={() => push('/notification/filter-option')}>
          {LL.notification.filter()}
        </Button>
      </XStack>
    </>
  );
}
