import { dayjs } from '@/domain/dates';
import { within } from '@/services/api/patience';
import { atomWithPersistedState } from '@/services/stores/persisted-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { firebaseRepository } from './firebase-repository';

/** So long the live database may take to tell its time, in milliseconds. */
const WAIT = 3_000;

/** After a restart the phone may know the server's clock by another fraction of a second. In milliseconds. */
export const CLOCK_TOLERANCE = 2_000;

/** So far ahead a device's clock may be while nobody has told the server's. In milliseconds. */
const UNKNOWN_CLOCK_TOLERANCE = 60_000;

/** By how many milliseconds the server's clock is ahead of this device's. */
async function readOffset(): Promise<number> {
  const database = await firebaseRepository.getDatabase();
  const { onValue, ref } = await import('firebase/database');
  return new Promise((resolve, reject) => {
    const clock = ref(database, '.info/serverTimeOffset');
    onValue(clock, (offset) => resolve(Number(offset.val())), reject, { onlyOnce: true });
  });
}

/** What the live database has told last. Clocks of phones are seldom set. */
const offsetAtom = atomWithPersistedState<number | undefined>('serverTimeOffset', undefined);

/**
 * The same moment by the server's clock: a device's own may be minutes off. Until the live database has been reached for the
 * first time, that has to do.
 */
export async function toServerTime(time: string) {
  const offset = await within(WAIT, readOffset()).catch(() => undefined);
  if (offset !== undefined) rootStateStore.set(offsetAtom, offset);
  return dayjs(time).add(rootStateStore.get(offsetAtom) ?? 0, 'millisecond');
}

/** The earliest time that the server may have given to what this device sent then. */
export async function toEarliestServerTime(time: string) {
  const sent = await toServerTime(time);
  const isKnown = rootStateStore.get(offsetAtom) !== undefined;
  return sent.subtract(isKnown ? CLOCK_TOLERANCE : UNKNOWN_CLOCK_TOLERANCE, 'millisecond');
}
