import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { type ValueOf } from '@/domain/value-of';
import { useI18nContext } from '@/i18n/i18n-context';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { pathSegment } from '@/services/api/path-segment';
import { getNextPage, hasOnePage, type Page } from '@/services/query/paged-list';
import { useMutation } from '@/services/query/queries';
import { restartPages } from '@/services/query/restart-pages';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { invalidateNotificationUnreadCountQuery } from './unread-count';

export interface NotificationEvent {
  eventId: string;
  /** The issue that it is about. */
  entityId?: string;
  read?: boolean;
  content?: { title?: string; body?: string };
  timestamp?: string;
}

type EventPage = Page<NotificationEvent[]>;

const events = '/v1.0/app-engine/notification-events';

export const notificationsEndpoint = {
  GET_NOTIFICATIONS_EVENTS: events,
  PUT_NOTIFICATIONS_EVENTS_AS_READ: (eventId: string) => `${events}/${pathSegment(eventId)}/read`,
};

export const notificationQueryKey = {
  GET_ALL_NOTIFICATIONS: (readStatus: FilterNotificationEnum) => ['GET_ALL_NOTIFICATIONS', readStatus] as const,
};

export const FilterNotificationEnum = {
  ALL_NOTIFICATIONS: 'all',
  READ: 'read',
  UNREAD: 'unread',
} as const;
export type FilterNotificationEnum = ValueOf<typeof FilterNotificationEnum>;

/** Which ones the list shows. */
export const notificationFilterAtom = personalCell<FilterNotificationEnum>('all');

/** Read here, as the server has accepted. A list that was asked for earlier may still call them unread. */
const readEventsAtom = personalCell<readonly string[]>([]);

const PAGE_SIZE = 10;

/** What was read since has left the server's list of unread ones, and the others have moved up. */
function getNextUnreadPage(last: EventPage, pages: EventPage[]) {
  if (!getNextPage(last)) return undefined;
  const read = rootStateStore.get(readEventsAtom);
  const unread = eachOnce(pages).filter(({ eventId }) => !read.includes(eventId));
  return Math.floor(unread.length / PAGE_SIZE) + 1;
}

/** While people page, new events push old ones to the next page. */
const eachOnce = (pages: EventPage[]) => [
  ...new Map(pages.flatMap(({ docs }) => docs ?? []).map((event) => [event.eventId, event])).values(),
];

const selectEvents = ({ pages }: InfiniteData<EventPage>) => eachOnce(pages);

/** The events that the filter lets through, as far as they are loaded. */
export function useNotificationsQuery() {
  const readStatus = useAtomValue(notificationFilterAtom);
  const read = useAtomValue(readEventsAtom);
  const queryKey = notificationQueryKey.GET_ALL_NOTIFICATIONS(readStatus);
  const query = useInfiniteQuery({
    queryKey,
    async queryFn({ pageParam: page }) {
      const params = { page, limit: PAGE_SIZE, readStatus };
      const reply = await apiClient.client.get<EventPage>(notificationsEndpoint.GET_NOTIFICATIONS_EVENTS, params);
      return dataOf(reply) ?? {};
    },
    initialPageParam: 1,
    getNextPageParam: readStatus === 'unread' ? getNextUnreadPage : getNextPage,
    select: selectEvents,
    staleTime: Infinity,
  });
  const { data } = query;
  return {
    query,
    notifications: useMemo(
      () => data?.map((event) => (read.includes(event.eventId) ? { ...event, read: true } : event)) ?? [],
      [data, read],
    ),
    readStatus,
    restart: () => restartPages(queryKey),
    hasOnePage: () => hasOnePage(queryKey),
  };
}

export function useUpdateNotificationAsRead() {
  const { LL } = useI18nContext();
  return useMutation({
    meta: { errorAdvice: LL.auth.login.error.tryAgainLater() },
    async mutationFn(eventId: string) {
      dataOf(await apiClient.client.put(notificationsEndpoint.PUT_NOTIFICATIONS_EVENTS_AS_READ(eventId)));
    },
    onSuccess(_, eventId) {
      rootStateStore.set(readEventsAtom, (read) => [...read, eventId]);
      void invalidateNotificationUnreadCountQuery();
    },
  });
}
