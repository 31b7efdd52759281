/*
 * Sends failing queries and mutations through the app's own query client, to check how often a
 * query is tried and what a person is told about a failed mutation. Each mutation is built
 * straight in the cache, without a component. Its error and meta must reach the listener of
 * `onMutationFailure` unchanged, and the same two then go into `failureToast`, which gives the
 * toast or nothing.
 */
import { RefusalError } from '@/services/api/refusal-error';
import { SessionExpiredError } from '@/services/api/session-expired-error';

import { failureToast, onMutationFailure } from './mutation-failure';
import { queryClient } from './query-client';

// Jest lifts this above the imports, so the factory loads the accessor and the English texts by
// itself.
jest.mock('@/i18n/i18n-context', () => {
  const { createAccessor } = jest.requireActual('@/i18n/accessor');
  const { default: english } = jest.requireActual('@/i18n/en');
  return { currentLL: () => createAccessor(english) };
});

// Removing the queries also ends their garbage collection timers.
afterAll(() => queryClient.clear());

// Four is the first try and three repetitions: `retry` gets 0, 1 and 2 earlier failures, and stops
// at 3. In the last row the response decides before the problem does: 500 isn't 401, so
// NETWORK_ERROR no longer counts.
test.each([
  ['only a message', new Error('Refused'), 1],
  ['a network failure', { problem: 'NETWORK_ERROR' }, 4],
  ['a time-out', { problem: 'TIMEOUT_ERROR' }, 1],
  ['status 401', { response: { status: 401 } }, 4],
  ['status 500', { response: { status: 500 }, problem: 'NETWORK_ERROR' }, 1],
])('a query that fails with %s is tried %3$s times', async (_, error, attempts) => {
  const queryFn = jest.fn(() => Promise.reject(error));
  // By itself `fetchQuery` never repeats; it does so here because the client has a default for
  // `retry`. Without a delay of 0, the library would wait longer before each repetition.
  await expect(queryClient.fetchQuery({ queryKey: [_], queryFn, retryDelay: 0 })).rejects.toBe(error);
  expect(queryFn).toHaveBeenCalledTimes(attempts);
});

const coded = new Error('wrong-password');
const translateCode = (error: unknown) => (error === coded ? 'Wrong password.' : undefined);
const notUploaded = () => 'Failed to upload attachment';
const notSaved = () => 'Not saved';
const tryLater = () => 'Try later';

// The third column is the toast, and undefined means none. Where the meta has an `errorMessage`,
// that becomes the title and the reason moves below it. The text of a TypeError is not shown to
// people. An expired session is silent even as the cause of another error, but a time-out as the
// cause is not.
test.each([
  [new Error('Logout failed'), undefined, { title: 'Logout failed' }],
  [new Error('No room'), { errorMessage: notUploaded }, { title: 'Failed to upload attachment', message: 'No room' }],
  [coded, undefined, { title: 'Wrong password.' }],
  [
    new TypeError("Cannot read properties of undefined (reading 'map')"),
    { errorMessage: notSaved },
    { title: 'Not saved', message: 'Something went wrong. Please try again later' },
  ],
  [{ ok: false, status: 401, data: { message: 'Sign in first' } }, undefined, { title: 'Sign in first' }],
  [
    new RefusalError('Failed: CLIENT_ERROR', false),
    { errorMessage: notSaved, errorAdvice: tryLater },
    { title: 'Not saved', message: 'Try later' },
  ],
  [
    new Error('Token renewal failed: Token refresh timed out', { cause: new Error('Token refresh timed out') }),
    undefined,
    { title: 'Token renewal failed: Token refresh timed out' },
  ],
  [new Error('Token renewal failed: …', { cause: new SessionExpiredError() }), { errorMessage: notSaved }, undefined],
  [new Error('Told elsewhere'), { skipGlobalError: true }, undefined],
])('a mutation that fails with %p and meta %p', async (error, meta, toast) => {
  const listener = jest.fn();
  const stop = onMutationFailure(listener);
  const mutation = queryClient
    .getMutationCache()
    .build(queryClient, { mutationFn: () => Promise.reject(error), meta, gcTime: 0 });
  await expect(mutation.execute(undefined)).rejects.toBe(error);
  // Before the two checks, so that one that fails doesn't leave this listener behind for the next
  // rows.
  stop();
  // Called once for each failure, also with `skipGlobalError`: that flag only takes the toast
  // away.
  expect(listener.mock.calls).toEqual([[error, meta]]);
  expect(failureToast(error, meta, translateCode)).toEqual(toast);
});
