/**
 * Encrypts for real, which the phones' environment has no means for.
 * @jest-environment node
 */
import { type SecureStore } from './contracts';

const mockTables: Record<string, Map<string, unknown>> = { keys: new Map(), secrets: new Map() };

jest.mock('./browser-database', () => ({
  readTable: async (table: string) => new Map(mockTables[table]),
  changeTable: async (table: string, change: (store: unknown) => void) => {
    const entries = mockTables[table]!;
    change({
      put: (value: unknown, key: string) => entries.set(key, value),
      delete: (key: string) => entries.delete(key),
      getKey: (key: string) => ({
        result: entries.has(key) ? key : undefined,
        set onsuccess(listener: () => void) {
          listener();
        },
      }),
    });
  },
}));

/** The store as a page finds it that is loaded anew. */
async function reload(): Promise<SecureStore> {
  jest.resetModules();
  const { loadSecureStore, secureStore } = jest.requireActual('./secure-store.web');
  await loadSecureStore();
  return secureStore;
}

// Its channel to other tabs would keep the test's process.
jest.mock('./tab-turn.web', () => jest.requireActual('./tab-turn'));

test('a browser keeps secrets over a reload, but neither their text nor a key that a script could read out', async () => {
  const store = await reload();
  void store.set('token', 'an older one');
  await store.set('token', 'geheim ž');
  expect((await reload()).get('token')).toBe('geheim ž');

  const { data } = mockTables.secrets!.get('token') as { data: ArrayBuffer };
  expect(Buffer.from(data).includes('geheim')).toBe(false);
  await expect(crypto.subtle.exportKey('raw', mockTables.keys!.get('secrets') as CryptoKey)).rejects.toThrow();

  await store.remove('token');
  expect((await reload()).get('token')).toBeNull();
});
