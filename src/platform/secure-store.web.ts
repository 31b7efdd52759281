import { changeTable, readTable } from './browser-database';
import { type SecureStore } from './contracts';
import { keyValueStore } from './key-value-store.web';
import { tabTurn } from './tab-turn.web';

/**
 * A browser has no key chain. Secrets are stored encrypted, under a key that the browser keeps and that no script
 * can read out; in clear they exist only in this page's memory.
 */
type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };

const KEY_NAME = 'secrets';

/** In the key-value store, which loses nothing when its page goes: changes that the page didn't see stored. */
const UNSTORED = 'unstoredSecrets';

/** Nothing for one that is removed. */
type Change = { sealed?: Sealed };

let encryptionKey: CryptoKey;
const secrets = new Map<string, string>();
const unstored = new Map<string, Change>();
let lastWrite: Promise<unknown> = Promise.resolve();

/** Must have ended before anything reads the store. */
export async function loadSecureStore(keyValueStoreLoaded: Promise<void>): Promise<void> {
  tabTurn.beforeEnd(() => lastWrite);
  encryptionKey = (await readTable<CryptoKey>('keys')).get(KEY_NAME) ?? (await createKey());
  await Promise.all([...(await readTable<Sealed>('secrets'))].map(unseal));
  await keyValueStoreLoaded;
  await restoreUnstored();
  addEventListener('pagehide', noteUnstored);
}

async function createKey() {
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  await changeTable('keys', (store) => store.put(key, KEY_NAME));
  return key;
}

async function seal(text: string): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  return {
    iv,
    data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, encryptionKey, new TextEncoder().encode(text)),
  };
}

async function unseal([name, { iv, data }]: [name: string, sealed: Sealed]) {
  try {
    const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, encryptionKey, data);
    secrets.set(name, new TextDecoder().decode(text));
  } catch {
    // Sealed under a key that is gone: as good as absent.
  }
}

type Noted = [name: string, sealed: { iv: number[]; data: number[] } | null];

function noteUnstored() {
  const noted: Noted[] = [];
  for (const [name, { sealed }] of unstored) {
    if (sealed) noted.push([name, { iv: [...sealed.iv], data: [...new Uint8Array(sealed.data)] }]);
    else if (!secrets.has(name)) noted.push([name, null]);
  }
  if (noted.length > 0) keyValueStore.set(UNSTORED, JSON.stringify(noted));
}

async function restoreUnstored() {
  const noted = keyValueStore.getString(UNSTORED);
  if (!noted) return;
  for (const [name, sealed] of JSON.parse(noted) as Noted[]) {
    secrets.delete(name);
    if (sealed) await unseal([name, { iv: new Uint8Array(sealed.iv), data: new Uint8Array(sealed.data).buffer }]);
    void write(name, secrets.get(name));
  }
  await lastWrite;
  keyValueStore.remove(UNSTORED);
}

/**
 * One after the other: the last one called must be the last one stored. Encrypting takes time, so it begins at once: who
 * leaves right after the sign-in stays signed in.
 */
function write(name: string, text: string | undefined): Promise<void> {
  const change: Change = {};
  unstored.set(name, change);
  const sealing = text === undefined ? undefined : seal(text).then((sealed) => (change.sealed = sealed));
  const written = lastWrite.then(async () => {
    const sealed = await sealing;
    await changeTable('secrets', (store) => (sealed ? store.put(sealed, name) : store.delete(name)));
    if (unstored.get(name) === change) unstored.delete(name);
  });
  lastWrite = written.catch(() => undefined);
  return written;
}

export const secureStore: SecureStore = {
  get: (name) => secrets.get(name) ?? null,
  set(name, text) {
    secrets.set(name, text);
    return write(name, text);
  },
  remove(name) {
    secrets.delete(name);
    return write(name, undefined);
  },
  settled: async () => void (await lastWrite),
};
