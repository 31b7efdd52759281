import { secureStore } from '@/platform/secure-store';

import { storedCell } from './stored-cell';

/** Stored secrets are lost when this changes. */
const PREFIX = 'cell.';

/** A cell for a secret that survives a restart. It is stored in the background. */
export function atomWithSecureStorage<Value>(key: string, initialValue: Value) {
  const name = PREFIX + key;
  return storedCell(initialValue, {
    key: name,
    read: () => secureStore.get(name),
    write: (text) => secureStore.set(name, text),
    remove: () => secureStore.remove(name),
  });
}
