/*
 * Checks that cells and the typed cache write through to their stores, read back after a restart
 * and stay usable when a store or a stored text fails. A cell's definition holds no value: each
 * jotai store keeps its own copy in memory, and a new one has to read the entry again. Failures
 * surface only through the mocked `logError`, so the tests look for them there.
 */
import { createStore } from 'jotai';
import { RESET } from 'jotai/utils';

import { secureStore } from '@/platform/secure-store';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { atomWithPersistedState } from './persisted-cell';
import { personalCell, resetPersonalCells } from './personal-cell';
import { rootStateStore } from './root-state-store';
import { atomWithSecureStorage } from './secure-cell';
import { CacheStorageMMKV, GET_MMKV_TYPE, storage } from './storage';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));
jest.mock('@/platform/secure-store');

/** Cells keep their values in a store's memory: a new one stands for the next start of the app. */
const restart = createStore;

const reported = jest.mocked(observabilitySentry.logError);

beforeEach(() => {
  // Entries outlast a test, and 'offline' is used by two of them.
  storage.clear();
  reported.mockClear();
});

test.each([
  ['persisted', atomWithPersistedState],
  ['secure', atomWithSecureStorage],
])('a %s cell survives a restart, null included', (_, makeCell) => {
  const cell = makeCell<string | null>('choice', 'first');
  const store = restart();
  expect(store.get(cell)).toBe('first');
  // The updater gets the value in memory, here 'first'.
  store.set(cell, (previous) => `${previous}, then čaj`);
  expect(restart().get(cell)).toBe('first, then čaj');
  // Null is written as the text `null`, which isn't empty and so counts as an entry. RESET removes
  // the entry instead, and 'first' returns.
  store.set(cell, null);
  expect(restart().get(cell)).toBeNull();
  store.set(cell, RESET);
  expect(restart().get(cell)).toBe('first');
});

test('a persisted cell keeps its value when the store is cleared, until the next start', () => {
  const cell = atomWithPersistedState('offline', false);
  const store = restart();
  store.set(cell, true);
  storage.clear();
  // Subscribing mounts the cell, and even that must not make it read its entry again.
  store.sub(cell, () => undefined);
  expect(store.get(cell)).toBe(true);
  expect(restart().get(cell)).toBe(false);
});

test('a stored text that makes no sense gives the first value and is reported', () => {
  const cell = atomWithPersistedState('scores', { level: 0 });
  restart().set(cell, { level: 3 });
  // The only entry, as the store was cleared before the test; taking it from `keys()` spares the
  // test the prefix.
  const [entry] = storage.keys();
  storage.set(entry!, '{"level":');
  expect(restart().get(cell)).toEqual({ level: 0 });
  expect(reported).toHaveBeenCalledTimes(1);
  // The report must not quote the stored text, as a parser's message may.
  expect(String(reported.mock.lastCall)).not.toContain('level');
});

test('a store that refuses a write leaves the cell usable and is reported', async () => {
  const refused = new Error('No room');
  // The two stores fail in different ways: this one throws during the call, the secure one returns
  // a rejected promise. Both fail once only, so later writes go through.
  jest.spyOn(storage, 'set').mockImplementationOnce(() => {
    throw refused;
  });
  jest.mocked(secureStore.set).mockRejectedValueOnce(refused);
  const store = restart();
  for (const cell of [atomWithPersistedState('a', 1), atomWithSecureStorage('b', 1)]) {
    store.set(cell, 2);
    expect(store.get(cell)).toBe(2);
  }
  // The thrown error is reported at once, the rejection one microtask later.
  await Promise.resolve();
  expect(reported.mock.calls).toEqual([
    [refused, { key: 'cell.a' }],
    [refused, { key: 'cell.b' }],
  ]);
});

test("a person's cells go back to their first values at sign-out, others stay", () => {
  const selection = personalCell<string[]>([]);
  const score = personalCell({ level: 0 }, { storedAs: 'userLevelScore' });
  const offline = atomWithPersistedState('offline', false);
  // Resets act on the root store, so the values must be set there and not in a store from
  // `restart()`.
  rootStateStore.set(selection, ['issue-1']);
  rootStateStore.set(score, { level: 3 });
  rootStateStore.set(offline, true);

  resetPersonalCells();
  expect([selection, score, offline].map((cell) => rootStateStore.get<unknown>(cell))).toEqual([
    [],
    { level: 0 },
    true,
  ]);
  // A new store reads the entry; had the reset changed memory alone, level 3 would return.
  expect(restart().get(score)).toEqual({ level: 0 });
});

test('the cache gives back what it was given, by kind', () => {
  const cache = new CacheStorageMMKV();
  cache.setMMKVCache('count', 42);
  cache.setMMKVCache('off', false);
  cache.setMMKVCache('list', [1, { a: 'ž' }]);
  expect(cache.getMMKVCache('count', GET_MMKV_TYPE.NUMBER)).toBe(42);
  expect(cache.getMMKVCache('off', GET_MMKV_TYPE.BOOL)).toBe(false);
  expect(cache.getMMKVCache('list', GET_MMKV_TYPE.OBJECT)).toEqual([1, { a: 'ž' }]);
  // Read as a string, a list shows the JSON text it is kept as.
  expect(cache.getMMKVCache('list', GET_MMKV_TYPE.STRING)).toBe('[1,{"a":"ž"}]');

  // Stored as the text `null`. A list read gives null for this and for a missing entry alike; only
  // the string read below tells that the entry is gone.
  cache.updateMMKVCache('list', null);
  expect(cache.getMMKVCache('list', GET_MMKV_TYPE.ARRAY)).toBeNull();
  cache.deleteMMKVCache('list');
  expect(cache.getMMKVCache('list', GET_MMKV_TYPE.ARRAY)).toBeNull();
  expect(cache.getMMKVCache('list', GET_MMKV_TYPE.STRING)).toBeUndefined();

  // A string is stored as it is, without quotes, so reading it as a list hands it to the parser.
  // Unlike a cell, the cache lets the error through.
  cache.setMMKVCache('list', 'no JSON');
  expect(() => cache.getMMKVCache('list', GET_MMKV_TYPE.ARRAY)).toThrow(SyntaxError);
});
