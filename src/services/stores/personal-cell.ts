import { atom } from 'jotai';
import { atomWithReset, RESET } from 'jotai/utils';

import { atomWithPersistedState } from './persisted-cell';
import { rootStateStore } from './root-state-store';
import { type StoredCell } from './stored-cell';

const resets: (() => void)[] = [];

/**
 * Changes after a person's data have gone. A cell that runs a query must read it: otherwise it goes on to follow the
 * query that went with them.
 */
export const personalDataEpochAtom = atom(0);
resets.push(() => rootStateStore.set(personalDataEpochAtom, (epoch) => epoch + 1));

/**
 * A cell that holds a person's data: the next one who signs in on this device finds its first value. With a key it
 * survives a restart.
 */
export function personalCell<Value>(initialValue: Value, { storedAs }: { storedAs?: string } = {}): StoredCell<Value> {
  const cell = storedAs === undefined ? atomWithReset(initialValue) : atomWithPersistedState(storedAs, initialValue);
  resets.push(() => rootStateStore.set(cell, RESET));
  return cell;
}

/** Part of every sign-out. */
export function resetPersonalCells(): void {
  resets.forEach((reset) => reset());
}
