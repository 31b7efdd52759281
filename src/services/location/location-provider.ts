import { useAtom } from 'jotai';
import { useEffect } from 'react';

import { location as deviceLocation } from '@/platform/location';

import { fixState, locationAtom, type LocationState } from './location-state';

const PERMISSION_WINDOW_MS = 1000;

let openQuestion: Promise<boolean> | undefined;

/** Whoever asks while the person is being asked gets the same answer: Android would ask twice, and iOS answer only once. */
function askPermission(): Promise<boolean> {
  openQuestion ??= deviceLocation.askPermission().finally(() => (openQuestion = undefined));
  return openQuestion;
}

/** Watches the position while a screen asks for it, and ends the time in which a permission prompt may be open. */
export function LocationProvider() {
  const [{ prefetch, isRequestingPermission, watchNumber }, setLocation] = useAtom(locationAtom);

  useEffect(() => {
    if (!prefetch) {
      return;
    }
    let isCancelled = false;
    let stopWatch: (() => void) | undefined;
    const update = (change: Partial<LocationState>) => {
      if (!isCancelled) {
        setLocation((state) => ({ ...state, ...change }));
      }
    };
    const fail = (error: unknown) => {
      console.log('Error starting location tracking:', error);
      update({ error: 'Failed to start location tracking' });
    };

    const watch = async () => {
      if (!(await askPermission())) {
        update({ error: 'Location permission not granted' });
        return;
      }
      if (isCancelled) {
        return;
      }
      const stop = await deviceLocation.watchFixes(
        { accuracy: 'high', distance: 10, interval: 5000 },
        (fix) => update(fixState(fix)),
        fail,
      );
      if (isCancelled) {
        stop();
      } else {
        stopWatch = stop;
      }
    };
    watch().catch(fail);

    return () => {
      isCancelled = true;
      stopWatch?.();
    };
  }, [prefetch, watchNumber, setLocation]);

  // Not in the screens that set it: one that closes within the second would leave it on.
  useEffect(() => {
    if (!isRequestingPermission) {
      return;
    }
    const timer = setTimeout(
      () => setLocation((state) => ({ ...state, isRequestingPermission: false })),
      PERMISSION_WINDOW_MS,
    );
    return () => clearTimeout(timer);
  }, [isRequestingPermission, setLocation]);

  return null;
}
