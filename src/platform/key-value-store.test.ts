import * as fileSystem from 'expo-file-system';

import { changeTable } from './browser-database';
import { type KeyValueStore } from './contracts';
import { keyValueStore } from './key-value-store.web';

jest.mock('./browser-database', () => ({ changeTable: jest.fn(async () => undefined) }));
// Its line to other tabs would keep the test run from ending.
jest.mock('./tab-turn.web', () => ({ tabTurn: {} }));

const full = new Error('No room');

test('a browser that refuses a write tells whoever waits for it, until the key is written again', async () => {
  const told = jest.fn();
  const stopListening = keyValueStore.onWriteFailure(told);
  jest.mocked(changeTable).mockRejectedValueOnce(full);
  keyValueStore.set('report', 'answers');
  expect(keyValueStore.getString('report')).toBe('answers');
  await expect(keyValueStore.settled('report')).rejects.toBe(full);
  await expect(keyValueStore.settled('other')).resolves.toBeUndefined();
  expect(told.mock.calls).toEqual([[full]]);

  keyValueStore.set('report', 'fewer answers');
  await expect(keyValueStore.settled('report')).resolves.toBeUndefined();
  stopListening();
});

test('a write that is refused at once throws and changes nothing', () => {
  keyValueStore.set('report', 'answers');
  jest.mocked(changeTable).mockImplementationOnce(() => {
    throw full;
  });
  expect(() => keyValueStore.set('report', 'lost')).toThrow(full);
  expect(keyValueStore.getString('report')).toBe('answers');
});

test.each([
  ['read', ['report'], false, []],
  ["can't be read", [], true, ['broken']],
])('the file of a phone that %s', (_, keys, isLost, kept) => {
  const { Directory, File, Paths } = fileSystem;
  const folder = new Directory(Paths.document, '.app-data', 'store');
  folder.create({ intermediates: true, idempotent: true });
  new File(folder, 'mmkv.default').write('broken');

  jest.isolateModules(() => {
    jest.doMock('react-native', () => ({ Platform: { OS: 'ios' } }));
    jest.doMock('expo-file-system', () => fileSystem);
    jest.doMock('react-native-mmkv', () => ({ createMMKV: () => ({ getAllKeys: () => keys, set: jest.fn() }) }));
    const phone = jest.requireActual<{ keyValueStore: KeyValueStore }>('./key-value-store');
    expect(phone.keyValueStore.isLost).toBe(isLost);
  });
  const copies = folder.list().filter(({ name }) => name !== 'mmkv.default');
  expect(copies.map((copy) => copy instanceof File && copy.textSync())).toEqual(kept);
});
