import { type QueryKey } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useIsInFront } from '@/platform/use-is-in-front';

interface PagedList {
  queryKey: QueryKey;
  restart: () => unknown;
  hasOnePage: () => boolean;
  getUpdatedAt: () => number;
}

/** In milliseconds. */
const FRESH_MS = 60_000;

/**
 * Asks again when a list is back in front. A long one keeps its rows and its place, until it is pulled down. Another list,
 * which was there before, is asked for again when it is old, or when `choice` has changed with it.
 */
export function useFreshRows({ queryKey, restart, hasOnePage, getUpdatedAt }: PagedList, choice?: unknown) {
  const isFocused = useIsInFront();
  const subject = JSON.stringify(queryKey);
  const choiceText = JSON.stringify(choice);
  const shown = useRef<{ subject: string; choiceText: string }>(undefined);
  const refresh = useEffectEvent(() => {
    const last = shown.current;
    shown.current = { subject, choiceText };
    const updatedAt = getUpdatedAt();
    const isOld = last?.choiceText !== choiceText || Date.now() - updatedAt >= FRESH_MS;
    // A list that is new comes by itself.
    const isDue = last?.subject === subject ? hasOnePage() : updatedAt > 0 && isOld;
    if (!last || isDue) void restart();
  });
  useEffect(() => {
    if (isFocused) refresh();
  }, [isFocused, subject]);
}
