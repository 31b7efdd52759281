import { Platform } from 'react-native';
import { createMMKV } from 'react-native-mmkv';

import { getAppFolder } from './app-folder';
import { type KeyValueStore } from './contracts';

/** By itself the store lies among the documents that iPhones show. */
const path = Platform.OS === 'ios' ? decodeURI(getAppFolder('store').uri.replace('file://', '')) : undefined;
const store = createMMKV({ id: 'mmkv.default', path });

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
