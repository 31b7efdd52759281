import { storage } from './storage';
import { type CellEntry, storedCell } from './stored-cell';

/** Stored cells are lost when this changes. */
const PREFIX = 'cell.';

export const storageEntry = (key: string): CellEntry => ({
  key,
  read: () => storage.getString(key),
  write: (text) => storage.set(key, text),
  remove: () => storage.remove(key),
});

/** A cell whose value survives a restart. It doesn't see its entry change by other means, the store's clearing included. */
export const atomWithPersistedState = <Value>(key: string, initialValue: Value) =>
  storedCell(initialValue, storageEntry(PREFIX + key));
