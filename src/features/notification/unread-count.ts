import { useEffect } from 'react';

import { useIsInFront } from '@/platform/use-is-in-front';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { firebaseMessaging } from '@/services/push/firebase-messaging';
import { useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';

const path = '/v1.0/app-engine/notification-events/count/unread';
const queryKey = ['GET_COUNT_UNREAD_NOTIFICATIONS'];

async function getCountNotificationUnread(): Promise<number> {
  const reply = await apiClient.client.get<number>(path);
  return dataOf(reply, `Get ${path.slice(1)} failed: ${reply.problem}`) ?? 0;
}

export const invalidateNotificationUnreadCountQuery = () => queryClient.invalidateQueries({ queryKey });

/** Milliseconds. Not everybody lets the app send push messages. */
const INTERVAL = 60_000;

/**
 * Fetched again whenever the calling screen leaves the front or returns: notifications are read on other screens. While it
 * is in front, it learns of new ones.
 */
export function useNotificationUnreadCountQuery() {
  const isFocused = useIsInFront();
  useEffect(() => () => void invalidateNotificationUnreadCountQuery(), [isFocused]);
  useEffect(() => firebaseMessaging.onMessage(() => void invalidateNotificationUnreadCountQuery()), []);
  return useQuery({ queryKey, queryFn: getCountNotificationUnread, refetchInterval: isFocused && INTERVAL });
}
