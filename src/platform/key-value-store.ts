import { createMMKV } from 'react-native-mmkv';

import { type KeyValueStore } from './contracts';

const store = createMMKV();

/** Every write is in the store when the call returns. */
export const keyValueStore: KeyValueStore = {
  getString: (key) => store.getString(key),
  getNumber: (key) => store.getNumber(key),
  getBoolean: (key) => store.getBoolean(key),
  set: (key, value) => store.set(key, value),
  remove: (key) => void store.remove(key),
  clear: () => store.clearAll(),
  keys: () => store.getAllKeys(),
  settled: async () => undefined,
  onWriteFailure: () => () => undefined,
};
