import {
  type Href as RouterHref,
  router,
  useLocalSearchParams,
  useNavigation,
  useNavigationContainerRef,
  usePathname,
} from 'expo-router';
import { useCallback, useSyncExternalStore } from 'react';

import { type Href, hrefText } from './href';
import { ROUTE, ROUTE_NAME } from './routes';
import { useSetTimeoutEffect } from './set-timeout-effect';

/** Whether the calling screen is in front. The router's own hook says no for every screen of the home area. */
export function useIsFocused(): boolean {
  const navigation = useNavigation();
  const subscribe = useCallback(
    (notify: () => void) => {
      const stops = [navigation.addListener('focus', notify), navigation.addListener('blur', notify)];
      return () => stops.forEach((stop) => stop());
    },
    [navigation],
  );
  return useSyncExternalStore(subscribe, navigation.isFocused, navigation.isFocused);
}

/** A screen opened by a link, or loaded again in a browser, has none before it: from there it goes home. */
function goBack() {
  if (router.canGoBack()) {
    router.back();
  } else {
    router.replace(ROUTE[ROUTE_NAME.HOME]);
  }
}

/**
 * The home area is there once: from outside, every way to one of its screens goes back to it. After a reload in a
 * browser it isn't there, and takes the place of all screens: one that stayed beneath would live on.
 */
function move(how: 'push' | 'replace', href: Href, pathname: string, isHomeOpen: boolean) {
  const address = hrefText(href) as RouterHref;
  const isWayBack = String(address).startsWith('/home/') && !pathname.startsWith('/home/');
  if (!isWayBack) {
    router[how](address);
  } else if (isHomeOpen) {
    router.dismissTo(address);
  } else {
    if (router.canDismiss()) router.dismissAll();
    router.replace(address);
  }
}

/**
 * Moves between screens. `push` waits for the end of the current turn, so that state set in the same handler is
 * applied first, and is dropped when the component that called `useRouter` goes before that.
 */
export function useRouter() {
  const { setTimeout } = useSetTimeoutEffect();
  const pathname = usePathname();
  const query = useLocalSearchParams();
  const container = useNavigationContainerRef();
  /** The router keeps all routes of the app inside one of its own. */
  const isHomeOpen = () =>
    Boolean(container.getRootState()?.routes[0]?.state?.routes.some(({ name }) => name === 'home'));

  return {
    push: (href: Href) => setTimeout(() => move('push', href, pathname, isHomeOpen()), 0),
    replace: (href: Href) => move('replace', href, pathname, isHomeOpen()),
    back: goBack,
    pop: () => router.dismiss(1),
    pathname,
    asPath: pathname,
    query,
  };
}
