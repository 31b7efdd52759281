import { Directory, File, Paths } from 'expo-file-system';
import { Platform } from 'react-native';
import { createMMKV } from 'react-native-mmkv';

import { getAppFolder } from './app-folder';
import { type KeyValueStore } from './contracts';

const ID = 'mmkv.default';
/** By itself the store lies among the documents that iPhones show. */
const folder = Platform.OS === 'ios' ? getAppFolder('store') : new Directory(Paths.document, 'mmkv');
/** Is in every store that was ever opened, so that an empty one is one that couldn't be read. */
const MARK = 'store.isInUse';

/** A store that was damaged gives what can still be read. The library writes that back, or nothing, as it opens the file. */
function openStore() {
  const file = new File(folder, ID);
  const copy = new File(folder, `${ID}.before`);
  const wasThere = file.exists;
  try {
    if (wasThere) file.copySync(copy, { overwrite: true });
  } catch {
    // No room: the store itself matters more.
  }
  const path = Platform.OS === 'ios' ? decodeURI(folder.uri.replace('file://', '')) : undefined;
  const store = createMMKV({ id: ID, path, recoveryStrategy: 'recover-on-error' });
  const isLost = wasThere && store.getAllKeys().length === 0;
  if (copy.exists) {
    if (isLost) copy.rename(`${ID}.unreadable-${Date.now()}`);
    else copy.delete();
  }
  store.set(MARK, true);
  return { store, isLost };
}

const { store, isLost } = openStore();

/** Every write is in the store when the call returns. */
export const keyValueStore: KeyValueStore = {
  isLost,
  getString: (key) => store.getString(key),
  getNumber: (key) => store.getNumber(key),
  getBoolean: (key) => store.getBoolean(key),
  set: (key, value) => store.set(key, value),
  remove: (key) => void store.remove(key),
  clear() {
    store.clearAll();
    store.set(MARK, true);
  },
  keys: () => store.getAllKeys().filter((key) => key !== MARK),
  settled: async () => undefined,
  onWriteFailure: () => () => undefined,
};
