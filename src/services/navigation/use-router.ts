import { type Href as RouterHref, router, useLocalSearchParams, usePathname } from 'expo-router';

import { type Href, hrefText } from './href';
import { ROUTE, ROUTE_NAME } from './routes';
import { useSetTimeoutEffect } from './set-timeout-effect';

export { useIsFocused } from 'expo-router';

/** A screen opened by a link, or loaded again in a browser, has none before it: from there it goes home. */
function goBack() {
  if (router.canGoBack()) {
    router.back();
  } else {
    router.replace(ROUTE[ROUTE_NAME.HOME]);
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

  return {
    push: (href: Href) => setTimeout(() => router.push(hrefText(href) as RouterHref), 0),
    replace: (href: Href) => router.replace(hrefText(href) as RouterHref),
    back: goBack,
    pop: () => router.dismiss(1),
    pathname,
    asPath: pathname,
    query,
  };
}
