import { onValue } from 'firebase/database';

import { toEarliestServerTime, toServerTime } from './server-time';

jest.mock('firebase/database', () => ({ ref: () => undefined, onValue: jest.fn() }));
jest.mock('./firebase-repository', () => ({ firebaseRepository: { getDatabase: async () => undefined } }));

test('while nobody has told the time of the server, this device may be a minute ahead', async () => {
  jest.mocked(onValue).mockImplementationOnce((_, _notify, fail) => {
    (fail as (error: Error) => void)(new Error('No line'));
    return () => undefined;
  });
  expect((await toEarliestServerTime('2026-03-04T03:30:00Z')).toISOString()).toBe('2026-03-04T03:29:00.000Z');
});

test('while the live database is away, its clock is known as it was told last', async () => {
  jest.mocked(onValue).mockImplementationOnce((_, notify) => {
    notify({ val: () => 90_000 } as never);
    return () => undefined;
  });
  const getTime = async () => (await toServerTime('2026-03-04T03:30:00Z')).toISOString();
  expect(await getTime()).toBe('2026-03-04T03:31:30.000Z');
  jest.useFakeTimers();
  const later = getTime();
  await jest.advanceTimersByTimeAsync(3_000);
  expect(await later).toBe('2026-03-04T03:31:30.000Z');
  const earliest = toEarliestServerTime('2026-03-04T03:30:00Z');
  await jest.advanceTimersByTimeAsync(3_000);
  expect((await earliest).toISOString()).toBe('2026-03-04T03:31:28.000Z');
});
