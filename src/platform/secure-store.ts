import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItem, setItemAsync } from 'expo-secure-store';

import { type SecureStore } from './contracts';

/** A push message may start the app while the phone is locked. Without its token it would sign the person out. */
const options = { keychainAccessible: AFTER_FIRST_UNLOCK };

let writes: Promise<unknown> = Promise.resolve();

function noted(write: Promise<void>): Promise<void> {
  writes = Promise.allSettled([writes, write]);
  return write;
}

export const secureStore: SecureStore = {
  get(key) {
    try {
      return getItem(key);
    } catch {
      // The phone no longer holds the key under which the text was kept, after a restored backup for instance.
      return null;
    }
  },
  set: (key, text) => noted(setItemAsync(key, text, options)),
  remove: (key) => noted(deleteItemAsync(key)),
  settled: async () => void (await writes),
};
