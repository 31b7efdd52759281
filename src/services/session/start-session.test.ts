/*
 * Starts the app with a stored session and checks when that session goes on, when it ends and when
 * it is asked about again. The server is played by `get` and Firebase by `signIn` and `signOut`,
 * while the use case and the session state are real. Each test gets a session in a store of its
 * own, but the query cache, the offline switch and the dialog are shared and are reset by hand.
 * Several tests hold an answer back, to change the session while a start still waits for it.
 */
import { createStore } from 'jotai';

import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';

import { AuthStateRepository } from './auth-state';
import { showLoggedOutDialogAtom } from './session-dialogs';
import { InitializeAuthUseCase } from './start-session';
import { renewTokenUseCase } from './token-renewal';

jest.mock('@/services/error-reports/observability-sentry', () => ({
  observabilitySentry: { logError: jest.fn(), logEvent: jest.fn(), trackUserInfo: jest.fn() },
}));
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: { signIn: jest.fn(), signOut: jest.fn(async () => undefined) },
}));
jest.mock('@/platform/secure-store');

const get = jest.spyOn(apiClient.client, 'get');
const signIn = jest.mocked(firebaseRepository.signIn);
const signOut = jest.mocked(firebaseRepository.signOut);

const user = { userID: 'ana', role: 'auditor' };
const roles = [{ role: 'auditor', resources: [] }];
/**
 * User and roles are asked for in parallel through the same `get`, so the reply is chosen by the
 * path and not by the order of calls.
 */
const respond = (path: string) =>
  ({ ok: true, status: 200, problem: null, data: { data: path.includes('roles') ? roles : user } }) as never;
const refused = (status: number) => ({ ok: false, status, problem: 'SERVER_ERROR', data: {} }) as never;

let session: AuthStateRepository;
let start: InitializeAuthUseCase;

beforeEach(() => {
  get.mockReset().mockImplementation(async (path) => respond(path));
  signIn.mockReset();
  signOut.mockClear();
  queryClient.clear();
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(showLoggedOutDialogAtom, false);
  session = new AuthStateRepository(createStore());
  session.setAccessToken('token');
  session.setUserId('ana');
  // An hour ahead is outside the renewal buffer, so a start goes straight to the user data.
  session.setExpiredAt(new Date(Date.now() + 3600_000));
  session.setFirebaseCredential({ email: 'ana', password: 'secret' });
  start = new InitializeAuthUseCase(session);
});

afterAll(() => queryClient.clear());

const cachedUser = () => queryClient.getQueryData(['user', 'ana']);

test('a stored session is usable while the server is asked, and the person has their permissions', async () => {
  const started = start.execute();
  // Read before anything is awaited: `execute` sets this status in its synchronous part, before
  // the server has answered.
  expect(session.getStatus()).toBe('authenticated');
  expect(await started).toEqual({ isAuthenticated: true, userData: { userId: 'ana' } });
  expect(cachedUser()).toMatchObject({ ...user, roleDetails: { role: 'auditor', permissionMap: {} } });
  expect(signIn).toHaveBeenCalledWith('ana', 'secret');
});

// The refusal comes out of `fetchUserData`, before `setupFirebase` is reached, so a Firebase
// failure can't hide it. `clearAuth` aborts the signal, and that makes `execute` answer false.
test.each([401, 403])('status %s ends the session, and the person is told', async (status) => {
  get.mockResolvedValue(refused(status));
  // Whatever else goes wrong at the same time.
  signIn.mockRejectedValue({ code: 'auth/wrong-password' });
  expect(await start.execute()).toEqual({ isAuthenticated: false });
  expect([session.getStatus(), session.getAccessToken()]).toEqual(['unauthenticated', null]);
  expect(rootStateStore.get(showLoggedOutDialogAtom)).toBe(true);
});

// Offline mode returns before the check; the other cases fail inside it with an error that is no
// refusal. Either way `unchecked` stays set, which is what lets a later `finishStart` try again.
test.each([
  ['in offline mode', () => connectivityStateRepository.setEnabledOfflineMode(true)],
  ['when the server gives no answer', () => void get.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'))],
  ['when the server is in trouble', () => void get.mockRejectedValue(new ServerError(500, undefined))],
  ['when Firebase is out of reach', () => void signIn.mockRejectedValue({ code: 'auth/network-request-failed' })],
  ['when Firebase is in trouble', () => void signIn.mockRejectedValue({ code: 'auth/internal-error' })],
])('%s the person works on, and is checked again', async (_, cutOff) => {
  cutOff();
  expect(await start.execute()).toMatchObject({ isAuthenticated: true });
  expect(session.getStatus()).toBe('authenticated');

  connectivityStateRepository.setEnabledOfflineMode(false);
  signIn.mockReset();
  get.mockReset().mockImplementation(async (path) => respond(path));
  // Repeats the whole check, user data included, even where only Firebase had failed.
  await start.finishStart();
  expect(cachedUser()).toMatchObject(user);
  get.mockClear();
  await start.finishStart();
  // The successful check has emptied `unchecked`, so another call returns before it sends a
  // request.
  expect(get).not.toHaveBeenCalled();
});

test('a later check ends the session when the server knows it no more', async () => {
  get.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
  await start.execute();
  get.mockResolvedValue(refused(401));
  await start.finishStart();
  expect(session.getStatus()).toBe('unauthenticated');
});

// `clearAuth` aborts the signal that the waiting start holds. A late answer then stops at
// `stopWhenOver`, before the cache is written; a late refusal returns from the catch before
// `endRefusedSession`, which would otherwise sign Ben out.
test.each([
  ['answer', respond('/v1.0/users/ana')],
  ['refusal', refused(403)],
])('a late %s leaves the session of the next person alone', async (_, lateReply) => {
  let answer!: (reply: never) => void;
  // Both requests of the start get this one promise, so a single `answer` settles them together.
  get.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const started = start.execute();
  session.clearAuth();
  session.setUserId('ben');
  session.setAccessToken('of-ben');
  session.setStatus('initializing');
  answer(lateReply);
  expect(await started).toEqual({ isAuthenticated: false });
  expect([session.getStatus(), session.getAccessToken(), cachedUser()]).toEqual(['initializing', 'of-ben', undefined]);
});

test('a late sign-in to Firebase gives way to the next person, or to nobody', async () => {
  // Only the first sign-in hangs until `answer`; one that follows it resolves at once.
  const lateSignIn = async (meanwhile: () => void) => {
    let answer!: (user: never) => void;
    signIn
      .mockReset()
      .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
      .mockResolvedValue({} as never);
    const started = start.execute();
    // Lets the user data arrive, so that the start is waiting in `signIn` when the session
    // changes. Changed earlier, it would stop before Firebase was called.
    await new Promise((resolve) => setTimeout(resolve));
    meanwhile();
    answer({} as never);
    await started;
    // `setupFirebase` doesn't wait for `alignFirebase`, so its calls get one more turn.
    await new Promise((resolve) => setTimeout(resolve));
  };
  // `beginSession` aborts the signal but keeps the token and user id, so the second round below
  // can start from the same session.
  await lateSignIn(() => {
    session.beginSession();
    session.setFirebaseCredential({ email: 'ben', password: 'his' });
  });
  expect(signIn).toHaveBeenLastCalledWith('ben', 'his');
  expect(signOut).not.toHaveBeenCalled();

  // No credential is left after this, so Firebase is signed out instead of signed in for someone
  // else.
  await lateSignIn(() => session.clearAuth());
  expect(signOut).toHaveBeenCalledTimes(1);
});

test('a token that expires soon is renewed first', async () => {
  // Four minutes, which is within the buffer.
  session.setExpiredAt(new Date(Date.now() + 240_000));
  // Stores the token itself, because `check` ignores what the renewal returns.
  const renew = jest.spyOn(renewTokenUseCase, 'execute').mockImplementation(async () => {
    session.setAccessToken('new');
    return { newToken: 'new', expirationAt: new Date() };
  });
  await start.execute();
  expect(renew).toHaveBeenCalledWith({ currentToken: 'token' });
  // Jest numbers the calls of all mocks in one sequence, so the two can be compared: the user is
  // asked for only after the renewal was called.
  expect(renew.mock.invocationCallOrder[0]).toBeLessThan(get.mock.invocationCallOrder[0]!);
});
