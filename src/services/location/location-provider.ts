import { useAtom } from 'jotai';
import { useEffect } from 'react';

import { location as deviceLocation } from '@/platform/location';

import { fixState, locationAtom, type LocationState } from './location-state';

/** Watches the position while a screen asks for it. */
export function LocationProvider() {
  const [{ prefetch }, setLocation] = useAtom(locationAtom);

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
      if (!(await deviceLocation.askPermission())) {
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
  }, [prefetch, setLocation]);

  return null;
}
