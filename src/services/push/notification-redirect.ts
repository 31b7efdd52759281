import { useEffect, useEffectEvent, useRef } from 'react';

import { type PushMessage } from '@/platform/push-messages';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

import { firebaseMessaging } from './firebase-messaging';

const SECOND_ATTEMPT_MS = 4000;

/** Where the app starts: "/" leads to the home page. */
const startPaths: string[] = ['/', ROUTE[ROUTE_NAME.HOME]];

/** The screen that a tapped message opens, if any. */
const tappedRoute = ({ data }: PushMessage) =>
  data?.type === 'issue'
    ? { pathname: ROUTE[ROUTE_NAME.ISSUE_DETAILS], query: { issueID: data.key ?? '' } }
    : undefined;

/** Opens the issue of a message that the person tapped while the app was in the background. */
export function useNotificationRedirectHandler(): void {
  const { push } = useRouter();
  const open = useEffectEvent((message: PushMessage) => {
    const route = tappedRoute(message);
    if (route) push(route);
  });

  useEffect(() => firebaseMessaging.messaging.onNotificationOpenedApp((message) => open(message)), []);
}

/**
 * Opens the issue of the message that started the app. While the app is starting, that may come to nothing: so it is
 * tried once more, unless the issue has opened or the person has gone elsewhere.
 */
export function useInitialRedirect(): void {
  const { pathname, replace } = useRouter();
  const secondAttempt = useRef<ReturnType<typeof setTimeout>>(undefined);

  const open = useEffectEvent((message: PushMessage | null) => {
    const route = message && tappedRoute(message);
    if (!route) return;
    replace(route);
    secondAttempt.current = setTimeout(() => replace(route), SECOND_ATTEMPT_MS);
  });

  useEffect(() => {
    let isMounted = true;
    firebaseMessaging.messaging.getInitialNotification().then(
      (message) => isMounted && open(message),
      (error) => console.warn('The message that started the app is unknown:', error),
    );
    return () => {
      isMounted = false;
      clearTimeout(secondAttempt.current);
    };
  }, []);

  useEffect(() => {
    if (!startPaths.includes(pathname)) clearTimeout(secondAttempt.current);
  }, [pathname]);
}
