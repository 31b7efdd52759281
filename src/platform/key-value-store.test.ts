import { changeTable } from './browser-database';
import { keyValueStore } from './key-value-store.web';

jest.mock('./browser-database', () => ({ changeTable: jest.fn(async () => undefined) }));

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
