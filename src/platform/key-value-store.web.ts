import { changeTable, readTable } from './browser-database';
import { type KeyValueStore } from './contracts';

type Value = string | number | boolean;

/** All entries are in memory, so that reads are synchronous; each change goes to the database at once. */
let values = new Map<string, Value>();
const lastWrites = new Map<string, Promise<void>>();
const failureListeners = new Set<(error: unknown) => void>();

/** Must have ended before anything reads the store. */
export async function loadKeyValueStore(): Promise<void> {
  values = await readTable<Value>('values');
}

function write(keys: string[], change: (store: IDBObjectStore) => void) {
  const written = changeTable('values', change);
  keys.forEach((key) => lastWrites.set(key, written));
  written.then(
    // A failure stays with its keys until their next write, for whoever asks later.
    () => keys.forEach((key) => lastWrites.get(key) === written && lastWrites.delete(key)),
    (error: unknown) => failureListeners.forEach((listener) => listener(error)),
  );
}

function valueOf<Type extends 'string' | 'number' | 'boolean'>(key: string, type: Type) {
  const value = values.get(key);
  return typeof value === type ? value : undefined;
}

export const keyValueStore: KeyValueStore = {
  getString: (key) => valueOf(key, 'string') as string | undefined,
  getNumber: (key) => valueOf(key, 'number') as number | undefined,
  getBoolean: (key) => valueOf(key, 'boolean') as boolean | undefined,
  set(key, value) {
    write([key], (store) => store.put(value, key));
    values.set(key, value);
  },
  remove(key) {
    write([key], (store) => store.delete(key));
    values.delete(key);
  },
  clear() {
    write([...values.keys()], (store) => store.clear());
    values.clear();
  },
  keys: () => [...values.keys()],
  settled: (key) => lastWrites.get(key) ?? Promise.resolve(),
  onWriteFailure(listener) {
    failureListeners.add(listener);
    return () => failureListeners.delete(listener);
  },
};
