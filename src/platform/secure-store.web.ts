import { changeTable, readTable } from './browser-database';
import { type SecureStore } from './contracts';
import { tabTurn } from './tab-turn.web';

/**
 * A browser has no key chain. Secrets are stored encrypted, under a key that the browser keeps and that no script
 * can read out; in clear they exist only in this page's memory.
 */
type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };

const KEY_NAME = 'secrets';

let encryptionKey: CryptoKey;
const secrets = new Map<string, string>();
let lastWrite: Promise<unknown> = Promise.resolve();

/** Must have ended before anything reads the store. */
export async function loadSecureStore(): Promise<void> {
  tabTurn.beforeEnd(() => lastWrite);
  encryptionKey = (await readTable<CryptoKey>('keys')).get(KEY_NAME) ?? (await createKey());
  const sealed = await readTable<Sealed>('secrets');
  await Promise.all(
    [...sealed].map(async ([name, { iv, data }]) => {
      try {
        const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, encryptionKey, data);
        secrets.set(name, new TextDecoder().decode(text));
      } catch {
        // Sealed under a key that is gone: as good as absent.
      }
    }),
  );
}

async function createKey() {
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  await changeTable('keys', (store) => store.put(key, KEY_NAME));
  return key;
}

/** One write after the other: encrypting takes time, and the last one called must be the last one stored. */
function inOrder(write: () => Promise<void>): Promise<void> {
  const written = lastWrite.then(write);
  lastWrite = written.catch(() => undefined);
  return written;
}

export const secureStore: SecureStore = {
  get: (name) => secrets.get(name) ?? null,
  set(name, text) {
    secrets.set(name, text);
    return inOrder(async () => {
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, encryptionKey, new TextEncoder().encode(text));
      await changeTable('secrets', (store) => store.put({ iv, data } satisfies Sealed, name));
    });
  },
  remove(name) {
    secrets.delete(name);
    return inOrder(() => changeTable('secrets', (store) => store.delete(name)));
  },
  settled: async () => void (await lastWrite),
};
