import { changeTable, claimTables, readTable } from './browser-database';
import { type KeyValueStore } from './contracts';
import { tabTurn } from './tab-turn.web';

type Value = string | number | boolean;

/** All entries are in memory, so that reads are synchronous; each change goes to the database at once. */
let values = new Map<string, Value>();
const lastWrites = new Map<string, Promise<void>>();
const failureListeners = new Set<(error: unknown) => void>();

/**
 * A browser drops what its database is still storing when the page goes, and that is when the last answers are written.
 * So these entries are noted here as well, where a write has ended when the call returns. Each page has a note of its own:
 * one that was frozen may write it when others have long gone on.
 */
const NOTE = 'tavelo.unstored';
let note = NOTE;
let isLeaving = false;
let hasNote = false;
let isNoteDue = false;

/** Once for all that is written in one go. The browser still does this before the page ends. */
function noteUnstored() {
  if (!isLeaving || isNoteDue) return;
  isNoteDue = true;
  queueMicrotask(() => {
    isNoteDue = false;
    const entries = [...lastWrites.keys()].map((key) => JSON.stringify([key, values.get(key) ?? null]));
    // There is less room than in the database. What is largest came from the server, and can come again.
    entries.sort((one, other) => one.length - other.length);
    while (entries.length > 0 && !keepNote(`[${entries.join()}]`)) entries.splice(entries.length * 0.9);
  });
}

function keepNote(entries: string): boolean {
  try {
    localStorage.setItem(note, entries);
    return (hasNote = true);
  } catch {
    return false;
  }
}

function followPage({ type }: Event) {
  // When a page goes, it may still count as visible.
  isLeaving = type === 'pagehide' || document.visibilityState === 'hidden';
  noteUnstored();
}

/** Must have ended before anything reads the store. */
export async function loadKeyValueStore(): Promise<void> {
  let unstored: string | null = null;
  const claim = claimTables((name, previous = '') => {
    note = NOTE + name;
    unstored = localStorage.getItem(NOTE + previous);
    if (unstored) keepNote(unstored);
  });
  values = await readTable<Value>('values');
  await claim;
  const oldNotes = Object.keys(localStorage).filter((name) => name.startsWith(NOTE) && name !== note);
  oldNotes.forEach((name) => localStorage.removeItem(name));

  addEventListener('pageshow', followPage);
  addEventListener('pagehide', followPage);
  document.addEventListener('visibilitychange', followPage);
  tabTurn.beforeEnd(async () => {
    await Promise.allSettled(lastWrites.values());
    // The next tab finds there what the database has refused.
    isLeaving = true;
    noteUnstored();
  });

  for (const [key, value] of JSON.parse(unstored ?? '[]') as [key: string, value: Value | null][]) {
    if (value === null) keyValueStore.remove(key);
    else keyValueStore.set(key, value);
  }
}

function write(keys: string[], change: (store: IDBObjectStore) => void) {
  const written = changeTable('values', change);
  keys.forEach((key) => lastWrites.set(key, written));
  written.then(
    () => {
      // A failure stays with its keys until their next write, for whoever asks later.
      keys.forEach((key) => lastWrites.get(key) === written && lastWrites.delete(key));
      if (hasNote && lastWrites.size === 0) {
        localStorage.removeItem(note);
        hasNote = false;
      }
    },
    (error: unknown) => failureListeners.forEach((listener) => listener(error)),
  );
}

function valueOf<Type extends 'string' | 'number' | 'boolean'>(key: string, type: Type) {
  const value = values.get(key);
  return typeof value === type ? value : undefined;
}

export const keyValueStore: KeyValueStore = {
  isLost: false,
  getString: (key) => valueOf(key, 'string') as string | undefined,
  getNumber: (key) => valueOf(key, 'number') as number | undefined,
  getBoolean: (key) => valueOf(key, 'boolean') as boolean | undefined,
  set(key, value) {
    write([key], (store) => store.put(value, key));
    values.set(key, value);
    noteUnstored();
  },
  remove(key) {
    write([key], (store) => store.delete(key));
    values.delete(key);
    noteUnstored();
  },
  clear() {
    write([...values.keys()], (store) => store.clear());
    values.clear();
    noteUnstored();
  },
  keys: () => [...values.keys()],
  settled: (key) => lastWrites.get(key) ?? Promise.resolve(),
  onWriteFailure(listener) {
    failureListeners.add(listener);
    return () => failureListeners.delete(listener);
  },
};
