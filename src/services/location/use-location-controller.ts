import { useAtom, useStore } from 'jotai';
import { useCallback, useEffect, useRef } from 'react';

import { location as deviceLocation } from '@/platform/location';
import { useIsFocused } from '@/services/navigation/use-router';

import { fixState, locationAtom, type LocationState } from './location-state';

const FRESH_FIX_MINUTES = 15;

/** The controller that wrote `prefetch` last. A screen that goes stops the watch only when it is still its own. */
let watchOwner: object | undefined;

function recentCoordinate({ coordinate: { latitude, longitude }, timestamp }: LocationState) {
  if (!latitude || !longitude || !timestamp) {
    return undefined;
  }
  const ageMinutes = Math.floor((Date.now() - timestamp) / 60_000);
  return ageMinutes < FRESH_FIX_MINUTES ? { latitude, longitude } : undefined;
}

/** Keeps the position watched while the calling screen is in front and `enabled`. */
export function useLocationController({ enabled = true }: { enabled?: boolean } = {}) {
  const store = useStore();
  const [location, setLocation] = useAtom(locationAtom);
  const isFocused = useIsFocused();
  const controller = useRef({}).current;

  const update = useCallback(
    (change: Partial<LocationState>) => setLocation((state) => ({ ...state, ...change })),
    [setLocation],
  );

  /** The last fix when it is recent, else a new, coarse one. Nothing without the permission. */
  const getLocation = useCallback(async () => {
    update({ isRequestingPermission: true });
    if (!(await deviceLocation.getPermission())) {
      update({ error: 'Location permission not granted', isLocationAcquired: false });
      return undefined;
    }
    const recent = recentCoordinate(store.get(locationAtom));
    if (recent) {
      return recent;
    }
    const fix = await deviceLocation.currentFix({ accuracy: 'low' });
    update(fixState(fix));
    return { latitude: fix.latitude, longitude: fix.longitude };
  }, [store, update]);

  useEffect(() => {
    const isWatching = isFocused && enabled;
    if (isWatching) {
      // Nobody waits for this one: the watch brings the next fix, and a check-in asks again by itself.
      getLocation().catch(() => undefined);
    }
    watchOwner = controller;
    update({ prefetch: isWatching, isRequestingPermission: true });
  }, [isFocused, enabled, getLocation, update, controller]);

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
