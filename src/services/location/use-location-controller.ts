import { useAtom } from 'jotai';
import { useCallback, useEffect, useRef } from 'react';

import { useIsInFront } from '@/platform/use-is-in-front';

import { getLocation } from './get-location';
import { locationAtom, type LocationState } from './location-state';

/** The controller that wrote `prefetch` last. A screen that goes stops the watch only when it is still its own. */
let watchOwner: object | undefined;

/** Keeps the position watched while the calling screen is in front and `enabled`. */
export function useLocationController({ enabled = true }: { enabled?: boolean } = {}) {
  const [location, setLocation] = useAtom(locationAtom);
  const isFocused = useIsInFront();
  const controller = useRef({}).current;

  const update = useCallback(
    (change: Partial<LocationState>) => setLocation((state) => ({ ...state, ...change })),
    [setLocation],
  );

  useEffect(() => {
    const isWatching = isFocused && enabled;
    if (isWatching) {
      // Nobody waits for this one: the watch brings the next fix, and a check-in asks again by itself.
      getLocation().catch(() => undefined);
    }
    watchOwner = controller;
    update({ prefetch: isWatching, isRequestingPermission: true });
  }, [isFocused, enabled, update, controller]);

  useEffect(
    () => () => {
      if (watchOwner === controller) {
        update({ prefetch: false });
      }
    },
    [controller, update],
  );

  return { location, getLocation };
}
