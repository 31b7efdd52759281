import { type Coordinates } from '@/domain/coordinates';
import { location as deviceLocation } from '@/platform/location';
import { rootStateStore } from '@/services/stores/root-state-store';

import { fixState, locationAtom, type LocationState } from './location-state';

const FRESH_FIX_MINUTES = 15;

const update = (change: Partial<LocationState>) =>
  rootStateStore.set(locationAtom, (state) => ({ ...state, ...change }));

function recentCoordinate({ coordinate: { latitude, longitude }, timestamp }: LocationState) {
  if (!latitude || !longitude || !timestamp) {
    return undefined;
  }
  const ageMinutes = Math.floor((Date.now() - timestamp) / 60_000);
  return ageMinutes < FRESH_FIX_MINUTES ? { latitude, longitude } : undefined;
}

/** The last fix when it is recent, else a new, coarse one. Nothing without the permission. */
export async function getLocation(): Promise<Coordinates | undefined> {
  update({ isRequestingPermission: true });
  const isAllowed = await deviceLocation.getPermission();
  const state = rootStateStore.get(locationAtom);
  const watchAnew = { watchNumber: state.watchNumber + 1 };
  if (!isAllowed) {
    // Who has lost the permission is asked again, and not who has just refused it.
    const change = state.isLocationAcquired ? watchAnew : {};
    // The phone may be far away when that ends: the last fix no longer counts.
    update({ error: 'Location permission not granted', isLocationAcquired: false, timestamp: null, ...change });
    return undefined;
  }
  if (state.error) update({ error: null, ...watchAnew });
  const recent = recentCoordinate(state);
  if (recent) {
    return recent;
  }
  const fix = await deviceLocation.currentFix({ accuracy: 'low' });
  update(fixState(fix));
  return { latitude: fix.latitude, longitude: fix.longitude };
}
