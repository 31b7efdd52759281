import { atom } from 'jotai';

import { type Fix } from '@/platform/location';

export type LocationState = {
  /** Degrees. */
  coordinate: { latitude: number | null; longitude: number | null };
  /** Why there is no newer fix. Screens say it in their own words. */
  error: 'Location permission not granted' | 'Failed to start location tracking' | null;
  isLocationAcquired: boolean;
  /** While true, the position is watched. */
  prefetch: boolean;
  /** Time of the last fix, in milliseconds since 1970. */
  timestamp: number | null;
  /** A permission prompt may be sending the app to the background and back just now. */
  isRequestingPermission: boolean;
  isMocked?: boolean;
  /** Another number begins the watch anew: the last one never began, or ended with the permission. */
  watchNumber: number;
};

export const locationAtom = atom<LocationState>({
  coordinate: { latitude: null, longitude: null },
  error: null,
  isLocationAcquired: false,
  prefetch: false,
  timestamp: null,
  isRequestingPermission: false,
  watchNumber: 0,
});

/** What a fix changes in the shared state. */
export function fixState(fix: Fix): Partial<LocationState> {
  return {
    coordinate: { latitude: fix.latitude, longitude: fix.longitude },
    error: null,
    isLocationAcquired: true,
    timestamp: fix.timestamp,
    isMocked: fix.mocked ?? false,
  };
}
