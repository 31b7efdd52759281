import { router, useLocalSearchParams, useNavigation, usePathname } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';

import { type Href, hrefText } from './href';
import { move } from './open-screen';
import { ROUTE, ROUTE_NAME } from './routes';
import { useSetTimeoutEffect } from './set-timeout-effect';

/**
 * For what ends after a wait: gives a function that calls `leave` at once if the calling screen is in front. Who looks at
 * another one by then isn't led away from there, but finds this one closed when they are back.
 */
export function useLeaveInFront() {
  const navigation = useNavigation();
  return useCallback(
    (leave: () => void) => {
      if (navigation.isFocused()) return leave();
      const stop = navigation.addListener('focus', () => {
        stop();
        leave();
      });
    },
    [navigation],
  );
}

/** For a menu or notice that belongs to no screen: the browser's Forward may lead to another page beneath it. */
export function useCloseWithPage(isOpen: boolean, onClose: () => void) {
  const pathname = usePathname();
  const close = useEffectEvent(() => isOpen && onClose());
  useEffect(() => void close(), [pathname]);
}

/** A screen opened by a link, or loaded again in a browser, has none before it: then `otherwise` leads on. */
export function goBackOr(otherwise: () => void) {
  if (router.canGoBack()) {
    router.back();
  } else {
    otherwise();
  }
}

/** Closes a screen that makes something for the one at this address. One that nobody asked leads home. */
export const goBackTo = (address: string) =>
  goBackOr(() => move('replace', address.startsWith('/') ? address : ROUTE[ROUTE_NAME.HOME]));

const goBack = () => goBackTo('');

/**
 * For a screen that makes something for another one: its address, which the new screen is given as the one that asks. Who
 * loads that anew in a browser is led back by it, and no other report takes what was made. It stays the one of the opening:
 * the report may get its id from the server while somebody signs.
 */
export function useOwnAddress(pathname: string): string {
  const query = useLocalSearchParams();
  const [address] = useState(() => hrefText({ pathname, query }));
  return address;
}

/**
 * Moves between screens. `push` waits for the end of the current turn, so that state set in the same handler is
 * applied first, and is dropped when the component that called `useRouter` goes before that.
 */
export function useRouter() {
  const { setTimeout } = useSetTimeoutEffect();
  const pathname = usePathname();
  const query = useLocalSearchParams();

  return {
    push: (href: Href) => setTimeout(() => move('push', href), 0),
    replace: (href: Href) => move('replace', href),
    back: goBack,
    pop: () => router.dismiss(1),
    pathname,
    asPath: pathname,
    query,
  };
}
