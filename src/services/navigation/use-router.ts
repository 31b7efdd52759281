import { router, useLocalSearchParams, usePathname } from 'expo-router';

import { type Href } from './href';
import { move } from './open-screen';
import { ROUTE, ROUTE_NAME } from './routes';
import { useSetTimeoutEffect } from './set-timeout-effect';

/** A screen opened by a link, or loaded again in a browser, has none before it: then `otherwise` leads on. */
export function goBackOr(otherwise: () => void) {
  if (router.canGoBack()) {
    router.back();
  } else {
    otherwise();
  }
}

const goBack = () => goBackOr(() => move('replace', ROUTE[ROUTE_NAME.HOME]));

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
