/*
 * Keeps the state and the requests behind the notification list. `useNotificationsQuery` fetches
 * the pages of the chosen filter and joins them; `useUpdateNotificationAsRead` reports one event
 * and, once accepted, notes its id in `readEventsAtom`. That cell is then laid over the cached
 * rows, which spares a new request for the list. It also corrects the page number when the list
 * holds only unread events.
 */
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { type ValueOf } from '@/domain/value-of';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { pathSegment } from '@/services/api/path-segment';
import { useMutation } from '@/services/query/queries';
import { eachOnce, getNextPage, type Page, usePagedQuery } from '@/services/query/use-paged-query';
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
  // The filter is part of the key, so the pages of one filter do not mix with those of another.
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

/**
 * Joins by `eventId`, because the unread list may ask for a page that overlaps rows it already
 * has. A page without `docs` adds nothing.
 */
const joinEvents = eachOnce(
  ({ docs }: EventPage) => docs ?? [],
  ({ eventId }) => eventId,
);

/** What was read since has left the server's list of unread ones, and the others have moved up. */
function getNextUnreadPage(last: EventPage, pages: EventPage[]) {
  if (!getNextPage(last)) return undefined;
  // Taken from the store at the moment of the call, since this is a plain function and cannot use
  // a hook.
  const read = rootStateStore.get(readEventsAtom);
  const unread = joinEvents(pages).filter(({ eventId }) => !read.includes(eventId));
  // With 20 rows loaded and 3 of them read, 17 remain: 17 / 10 rounds down to 1, so page 2 is
  // asked for again. It repeats seven known rows and brings three new ones; page 3 would skip
  // those three. With none read, 20 rows give page 3 as usual.
  return Math.floor(unread.length / PAGE_SIZE) + 1;
}

/** The events that the filter lets through. */
export function useNotificationsQuery() {
  const readStatus = useAtomValue(notificationFilterAtom);
  const read = useAtomValue(readEventsAtom);
  const list = usePagedQuery({
    queryKey: notificationQueryKey.GET_ALL_NOTIFICATIONS(readStatus),
    async fetchPage(page) {
      const params = { page, limit: PAGE_SIZE, readStatus };
      const reply = await apiClient.client.get<EventPage>(notificationsEndpoint.GET_NOTIFICATIONS_EVENTS, params);
      return dataOf(reply) ?? {};
    },
    getNextPage: readStatus === 'unread' ? getNextUnreadPage : getNextPage,
    join: joinEvents,
  });
  const { data } = list.query;
  // Before the first reply the list is empty. Events that need no change keep their identity, and
  // the array is rebuilt only when the data or the read ids change.
  return {
    ...list,
    notifications: useMemo(
      () => data?.map((event) => (read.includes(event.eventId) ? { ...event, read: true } : event)) ?? [],
      [data, read],
    ),
    readStatus,
  };
}

export function useUpdateNotificationAsRead() {
  return useMutation({
    async mutationFn(eventId: string) {
      dataOf(await apiClient.client.put(notificationsEndpoint.PUT_NOTIFICATIONS_EVENTS_AS_READ(eventId)));
    },
    onSuccess(_, eventId) {
      // Runs only after success, so an event whose request failed stays unread and can be reported
      // again. The updater form builds on the latest ids; two replies close together both count.
      rootStateStore.set(readEventsAtom, (read) => [...read, eventId]);
      void invalidateNotificationUnreadCountQuery();
    },
  });
}
