import { type Coordinates } from '@/domain/coordinates';
import { currentLL } from '@/i18n/i18n-context';
import { getLocation } from '@/services/location/get-location';
import { locationAtom } from '@/services/location/location-state';
import { rootStateStore } from '@/services/stores/root-state-store';

/** The position for a check-in. It must not be one that another app made up. */
export async function getCheckInPosition(): Promise<Coordinates> {
  let position;
  try {
    position = await getLocation();
  } catch (cause) {
    // A browser throws what is no error and has no words for a person.
    throw cause instanceof Error ? cause : new Error('Failed to get location', { cause });
  }
  if (!position) throw new Error('Failed to get location');
  // The fix that it was taken from.
  if (rootStateStore.get(locationAtom).isMocked) throw new Error(currentLL().common.locationMocked());
  return position;
}
