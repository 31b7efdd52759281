/*
 * Plays a server that keeps contents by the id of their attempt, and loses replies, requests or
 * the means to read, to see when `makeOnce` sends, looks or gives up. A `Once` variant changes a
 * single call, after which the mocks behave normally again. The records of attempts are not
 * emptied between tests, so tests use different names.
 */
import { HeldRequestError, NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';

import { type Attempt, isOpen, makeOnce } from './attempts';
import { lastSignedInUser } from './personal-data';

const lost = new NoAnswerError('NETWORK_ERROR');
const refused = new RefusalError('There already');

/** By their ids, in the order in which they arrived. */
let server: Map<string, string>;
/**
 * Made anew for each test, as is `find`, so neither counted calls nor unused `Once` replies carry
 * over.
 */
let send: jest.Mock;
let find: jest.Mock;

beforeEach(() => {
  // Records belong to a person, and one test below signs in somebody else.
  lastSignedInUser.set('ana');
  server = new Map();
  send = jest.fn(async ({ id, content }: Attempt<string>) => {
    server.set(id, content);
    return content;
  });
  find = jest.fn(async ({ id }: Attempt<string>) => server.get(id));
});

const make = (name: string, content: string) => makeOnce({ name, content, send, find });

/** The request arrives, but its reply doesn't, and nothing can be read for a while. */
async function loseReply(name: string, content: string) {
  send.mockImplementationOnce(async ({ id }: Attempt<string>) => {
    server.set(id, content);
    throw lost;
  });
  // `makeOnce` takes a lookup that throws for "nobody can tell", so the record stays open. This
  // needs a name without a record: otherwise the lookup before sending would use up the rejection.
  find.mockRejectedValueOnce(lost);
  await expect(make(name, content)).rejects.toBe(lost);
  expect(isOpen(name)).toBe(true);
}

test('a lost reply is found at once, where the server can be read', async () => {
  send.mockImplementationOnce(async ({ id }: Attempt<string>) => {
    server.set(id, 'Leak');
    throw lost;
  });
  expect(await make('found', 'Leak')).toEqual({ result: 'Leak', isEarlier: false });
  expect(isOpen('found')).toBe(false);
});

test('what arrived without a reply is never sent again, and what was changed since is a change of its own', async () => {
  await loseReply('again', 'Leak');
  expect(await make('again', 'Leak')).toEqual({ result: 'Leak', isEarlier: false });

  await loseReply('changed', 'Leak');
  // The earlier content is found under its old id and given back; the new one isn't sent yet. As
  // the record is gone then, the next call sends it under a new id, which makes three entries on
  // the server.
  expect(await make('changed', 'Leak in the roof')).toEqual({ result: 'Leak', isEarlier: true });
  await make('changed', 'Leak in the roof');
  expect([...server.values()]).toEqual(['Leak', 'Leak', 'Leak in the roof']);
});

test('nothing is sent again while nobody can tell whether it arrived', async () => {
  await loseReply('unknown', 'Leak');
  // Now the lookup before sending fails, and `makeOnce` throws without reaching `send`. The one
  // call counted below is that of `loseReply`.
  find.mockRejectedValueOnce(lost);
  await expect(make('unknown', 'Leak')).rejects.toBe(lost);
  expect(send).toHaveBeenCalledTimes(1);
  expect(isOpen('unknown')).toBe(true);
});

test('what never arrived is sent again under its id, and looked for from then on; a refusal is final', async () => {
  jest.useFakeTimers({ now: 0 });
  send.mockRejectedValueOnce(lost);
  await expect(make('broken', 'Leak')).rejects.toBe(lost);
  // It was looked for: nobody needs to be warned.
  expect(isOpen('broken')).toBe(false);
  // Two hours later. The repetition keeps the id and `begunAt`, and only `sentAt` moves on.
  jest.setSystemTime(7_200_000);
  await make('broken', 'Leak');
  const [[first], [second]] = send.mock.calls as [[Attempt<string>], [Attempt<string>]];
  expect(second).toEqual({ ...first, sentAt: '1970-01-01T02:00:00.000Z' });
  jest.useRealTimers();

  // A refused first try isn't looked for, as nothing can have arrived earlier; its record is
  // forgotten at once.
  send.mockRejectedValueOnce(refused);
  await expect(make('refused', 'Leak')).rejects.toBe(refused);
  expect(isOpen('refused')).toBe(false);
});

test.each([true, false])(
  'a repeated change that is refused because the first one came late has arrived; readable at once: %s',
  async (isReadable) => {
    send.mockRejectedValueOnce(lost);
    await expect(make('late', 'Leak')).rejects.toBe(lost);
    send.mockImplementationOnce(async ({ id }: Attempt<string>) => {
      server.set(id, 'Leak');
      // Queued only while sending, so that it hits the lookup after the refusal and not the one
      // before it.
      if (!isReadable) find.mockRejectedValueOnce(lost);
      throw refused;
    });
    if (!isReadable) await expect(make('late', 'Leak')).rejects.toBe(refused);
    // If readable, this call sends the second time, is refused and finds the change. If not, that
    // has happened above, and this call finds it before sending. Both ways end at two sends.
    expect(await make('late', 'Leak')).toEqual({ result: 'Leak', isEarlier: false });
    expect(send).toHaveBeenCalledTimes(2);
  },
);

test('whoever signs in while a change is on its way keeps an own one of the same name', async () => {
  // While the change of ana is on its way, budi signs in and loses a reply under the same name.
  // When the first one then succeeds, it must not remove the record that is now budi's.
  send.mockImplementationOnce(async () => {
    lastSignedInUser.set('budi');
    await loseReply('shared', 'Broken lamp');
    return 'Leak';
  });
  await make('shared', 'Leak');
  expect(isOpen('shared')).toBe(true);
});

test('nobody is warned that a change may have arrived which was never sent', async () => {
  // The record is kept but marked as missing, so it doesn't count as open.
  send.mockRejectedValueOnce(new HeldRequestError());
  await expect(make('held', 'Leak')).rejects.toThrow(HeldRequestError);
  expect(isOpen('held')).toBe(false);
});
