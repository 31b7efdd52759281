/*
 * Runs the renewal against a session of its own, a spied `refreshToken` and a faked clock, so that
 * retries and month-long waits pass at once. `state()` joins what a renewal may change: token and
 * status from the session, and the dialog flag from the shared root store. The tests cover joined
 * callers, failures, replies that arrive after a logout, and the timer.
 */
import { createStore } from 'jotai';

import { rootStateStore } from '@/services/stores/root-state-store';

import { authApiRepository } from './auth-api';
import { AuthStateRepository } from './auth-state';
import { showLoggedOutDialogAtom } from './session-dialogs';
import { RenewTokenUseCase } from './token-renewal';

jest.mock('@/services/error-reports/observability-sentry', () => ({
  observabilitySentry: { logError: jest.fn(), logEvent: jest.fn() },
}));
jest.mock('@/platform/secure-store');

const start = new Date('2026-03-02T08:00:00Z').getTime();
/**
 * Counts from the faked clock at the moment of the call, so the same count gives a later date once
 * timers have advanced.
 */
const minutes = (count: number) => new Date(Date.now() + count * 60_000);

/**
 * The use case takes this same object as its default `authApi`, so the spy is reached without
 * being passed in.
 */
const refresh = jest.spyOn(authApiRepository, 'refreshToken');
const accepted = (accessToken: string, expiresIn?: number) =>
  ({ ok: true, status: 200, problem: null, data: { data: { accessToken, expiresIn } } }) as never;
const refused = (status: number) => ({ ok: false, status, problem: 'SERVER_ERROR', data: {} }) as never;
const noAnswer = { ok: false, status: null, problem: 'NETWORK_ERROR', data: null } as never;

let session: AuthStateRepository;
let renewal: RenewTokenUseCase;

beforeEach(() => {
  // Must come before `minutes(4)`, which reads the clock.
  jest.useFakeTimers({ now: start });
  refresh.mockReset();
  // This flag lives in the root store, which outlasts a test, unlike the session and the renewal.
  rootStateStore.set(showLoggedOutDialogAtom, false);
  session = new AuthStateRepository(createStore());
  session.setAccessToken('old');
  session.setUserId('ana');
  session.setExpiredAt(minutes(4));
  session.setStatus('authenticated');
  renewal = new RenewTokenUseCase({ authState: session });
});

const state = () => ({
  token: session.getAccessToken(),
  status: session.getStatus(),
  hasDialog: rootStateStore.get(showLoggedOutDialogAtom),
});

test('everyone who asks during a renewal gets its result, and a missing lifetime counts as an hour', async () => {
  refresh.mockResolvedValue(accepted('new'));
  // The first call sets `running` before it returns, so the other two get the same promise.
  const results = await Promise.all([1, 2, 3].map(() => renewal.execute({ currentToken: 'old' })));
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(results).toEqual(Array(3).fill({ newToken: 'new', expirationAt: minutes(60) }));
  expect(state()).toEqual({ token: 'new', status: 'authenticated', hasDialog: false });
});

const goesOn = { token: 'old', status: 'authenticated', hasDialog: false };

// The number is how often the server is asked: a refusal or a timeout stops after one attempt,
// other failures use all three. Only the refusal clears the token.
test.each([
  ['a refusal ends the session at once', refused(403), 1, { token: null, status: 'unauthenticated', hasDialog: true }],
  ['a failing server leaves it alone', refused(500), 3, goesOn],
  ['so does a reply without a token', accepted(''), 3, goesOn],
  ['and no answer', noAnswer, 3, goesOn],
  [
    'after a long silence nobody waits as long again',
    { ...(noAnswer as object), problem: 'TIMEOUT_ERROR' } as never,
    1,
    goesOn,
  ],
  [
    'and the page of a proxy that refuses',
    { ...(refused(403) as object), data: '<html>Blocked</html>' } as never,
    3,
    goesOn,
  ],
])('%s', async (_, reply, calls, expected) => {
  refresh.mockResolvedValue(reply);
  // The expectation is attached before time moves, so the rejection has a handler when it comes.
  const failed = expect(renewal.execute({ currentToken: 'old' })).rejects.toThrow();
  // Covers both pauses, 1000 + 2000 ms; none follows the third attempt.
  await jest.advanceTimersByTimeAsync(3000);
  await failed;
  expect(refresh).toHaveBeenCalledTimes(calls);
  expect(state()).toEqual(expected);
});

test.each([
  ['a success', accepted('late')],
  ['a refusal', refused(401)],
])('%s that comes after a logout leaves the next session alone', async (_, lateReply) => {
  let answer!: (reply: never) => void;
  refresh.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const late = renewal.execute({ currentToken: 'old' });
  const failed = expect(late).rejects.toThrow('Request was cancelled');
  // Ends the first session's signal, which the late renewal checks before it looks at its reply.
  // `cleanup` then drops `running`, so the next session starts its own renewal.
  session.clearAuth();
  renewal.cleanup();

  session.setUserId('ben');
  session.setAccessToken('of-ben');
  // Never answers, which keeps the second renewal running and the status at 'initializing'.
  refresh.mockReturnValueOnce(new Promise(() => undefined));
  void renewal.execute({ currentToken: 'of-ben' });
  answer(lateReply);
  await failed;
  expect(state()).toEqual({ token: 'of-ben', status: 'initializing', hasDialog: false });
  // Joins the second renewal: the late one, when it ended, cleared `running` only if it was still
  // its own. Hence two requests, not three.
  void renewal.execute({ currentToken: 'of-ben' });
  expect(refresh).toHaveBeenCalledTimes(2);
});

test('the timer renews five minutes ahead, pauses after each renewal, and takes a wait of a month', async () => {
  // 100 seconds is less than the five-minute buffer, so each new token is due for renewal on
  // arrival.
  refresh.mockImplementation(async () => accepted('new', 100));
  // Gives the total since the test began, not the calls within this wait.
  const calls = async (wait: number) => {
    await jest.advanceTimersByTimeAsync(wait);
    return refresh.mock.calls.length;
  };
  void renewal.scheduleNextRenewal({ expirationAt: minutes(10) });
  expect(await calls(5 * 60_000 - 1)).toBe(0);
  expect(await calls(1)).toBe(1);

  // The new token lives so short that its renewal is due already.
  void renewal.scheduleNextRenewal({ expirationAt: session.getExpiredAt()! });
  // Due since 200 seconds, but the pause runs until 60 seconds after the last start.
  expect(await calls(59_000)).toBe(1);
  expect(await calls(1000)).toBe(2);

  // Due after 30 days less five minutes. The timer first fires after 24 days and is armed again
  // for the rest; a single longer one would overflow and fire almost at once.
  void renewal.scheduleNextRenewal({ expirationAt: minutes(30 * 24 * 60) });
  expect(await calls(29 * 24 * 3600_000)).toBe(2);
  expect(await calls(24 * 3600_000)).toBe(3);
});
