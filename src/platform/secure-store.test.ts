/**
 * Encrypts for real, which the phones' environment has no means for.
 * @jest-environment node
 */
import { type SecureStore } from './contracts';

/**
 * These outlive `jest.resetModules`, as a browser's storage outlives its page. Jest lets the mock
 * factories below use outer variables only if their names begin with "mock".
 */
const mockTables: Record<string, Map<string, unknown>> = { keys: new Map(), secrets: new Map() };
const mockValues = new Map<string, string>();
let mockIsLeaving = false;
let leave: () => void;

// Node has no such global function. The store registers its `pagehide` listener through it, and
// each reload puts the new page's listener in `leave`.
globalThis.addEventListener = (_event: string, listener: unknown) => {
  leave = listener as () => void;
};

jest.mock('./browser-database', () => ({
  readTable: async (table: string) => new Map(mockTables[table]),
  changeTable: async (table: string, change: (store: unknown) => void) => {
    // Never resolves, like a write that the page doesn't live to see stored.
    if (mockIsLeaving) await new Promise(() => {});
    const entries = mockTables[table]!;
    change({
      put: (value: unknown, key: string) => entries.set(key, value),
      delete: (key: string) => entries.delete(key),
      getKey: (key: string) => ({
        result: entries.has(key) ? key : undefined,
        // Calls the listener as soon as it is assigned, where a real request would do so later.
        set onsuccess(listener: () => void) {
          listener();
        },
      }),
    });
  },
}));

jest.mock('./key-value-store.web', () => ({
  keyValueStore: {
    getString: (key: string) => mockValues.get(key),
    set: (key: string, value: string) => mockValues.set(key, value),
    remove: (key: string) => mockValues.delete(key),
  },
}));

/** The store as a page finds it that is loaded anew. */
async function reload(): Promise<SecureStore> {
  // A fresh copy of the module starts with empty memory, so whatever it returns must come from the
  // mocked storage.
  jest.resetModules();
  const { loadSecureStore, secureStore } = jest.requireActual('./secure-store.web');
  await loadSecureStore(Promise.resolve());
  return secureStore;
}

// Its channel to other tabs would keep the test's process.
jest.mock('./tab-turn.web', () => jest.requireActual('./tab-turn'));

test('a browser keeps secrets over a reload, but neither their text nor a key that a script could read out', async () => {
  const store = await reload();
  // Not awaited on purpose: two writes under one name overlap, and the later one has to win.
  void store.set('token', 'an older one');
  await store.set('token', 'geheim ž');
  expect((await reload()).get('token')).toBe('geheim ž');

  const { data } = mockTables.secrets!.get('token') as { data: ArrayBuffer };
  expect(Buffer.from(data).includes('geheim')).toBe(false);
  // The key was created as not extractable, so exporting it must fail, though the store can still
  // encrypt with it.
  await expect(crypto.subtle.exportKey('raw', mockTables.keys!.get('secrets') as CryptoKey)).rejects.toThrow();

  await store.remove('token');
  expect((await reload()).get('token')).toBeNull();
});

// Covers the three kinds of change that can be pending when a page goes: one secret removed, one
// replaced and one added.
test('who leaves while secrets are being stored finds them as they left them', async () => {
  const store = await reload();
  await store.set('expired', 'old');
  await store.set('token', 'old');
  mockIsLeaving = true;
  void store.remove('expired');
  void store.set('token', 'new');
  void store.set('refresh', 'new');
  // Gives the encryption time to finish. The `pagehide` listener can't wait, and it notes a new
  // text only once that is sealed.
  await new Promise((resolve) => setTimeout(resolve, 100));
  leave();
  // The next page has to be able to write again, or its restoring would never end.
  mockIsLeaving = false;
  // What was noted for the next page holds encrypted bytes, not the text.
  expect([...mockValues.values()].join()).not.toContain('new');

  // The next page has stored them itself.
  for (const next of [await reload(), await reload()]) {
    // The first reload restores the noted changes and writes them to the table. The second finds
    // no note any more and reads the table alone, which proves that they were stored.
    expect(['expired', 'token', 'refresh'].map(next.get)).toEqual([null, 'new', 'new']);
  }
  expect(mockValues.size).toBe(0);
});
