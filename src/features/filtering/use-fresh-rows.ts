import { useEffect, useEffectEvent, useRef } from 'react';

import { useIsFocused } from '@/services/navigation/use-router';

interface PagedList {
  restart: () => unknown;
  hasOnePage: () => boolean;
}

/** Asks again when a list is back in front. A long one keeps its rows and its place, until it is pulled down. */
export function useFreshRows({ restart, hasOnePage }: PagedList) {
  const isFocused = useIsFocused();
  const wasShown = useRef(false);
  const refresh = useEffectEvent(() => {
    if (!wasShown.current || hasOnePage()) void restart();
    wasShown.current = true;
  });
  useEffect(() => {
    if (isFocused) refresh();
  }, [isFocused]);
}
