import { createStore } from 'jotai';

import apiClient from '@/services/api/api-client';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';

import { AuthStateRepository } from './auth-state';
import { InitializeAuthUseCase } from './start-session';
import { renewTokenUseCase } from './token-renewal';

jest.mock('@/services/error-reports/observability-sentry', () => ({
  observabilitySentry: { logError: jest.fn(), logEvent: jest.fn(), trackUserInfo: jest.fn() },
}));
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: { signIn: jest.fn(), signOut: jest.fn(async () => undefined) },
}));
jest.mock('@/platform/secure-store');

const get = jest.spyOn(apiClient.clientWithoutTransforms, 'get');
const signIn = jest.mocked(firebaseRepository.signIn);
const signOut = jest.mocked(firebaseRepository.signOut);

const user = { userID: 'ana', role: 'auditor' };
const roles = [{ role: 'auditor', resources: [] }];
const respond = (path: string) =>
  ({ ok: true, status: 200, problem: null, data: { data: path.includes('roles') ? roles : user } }) as never;
const refused = (status: number) => ({ ok: false, status, problem: 'SERVER_ERROR', data: {} }) as never;
const noAnswer = { ok: false, status: null, problem: 'NETWORK_ERROR', data: null } as never;

let session: AuthStateRepository;
let start: InitializeAuthUseCase;

beforeEach(() => {
  get.mockReset().mockImplementation(async (path) => respond(path));
  signIn.mockReset();
  signOut.mockClear();
  queryClient.clear();
  connectivityStateRepository.setEnabledOfflineMode(false);
  session = new AuthStateRepository(createStore());
  session.setAccessToken('token');
  session.setUserId('ana');
  session.setExpiredAt(new Date(Date.now() + 3600_000));
  session.setFirebaseCredential({ email: 'ana', password: 'secret' });
  start = new InitializeAuthUseCase(session);
});

const cachedUser = () => queryClient.getQueryData(['user', 'ana']);

test('a stored session is usable while the server is asked, and the person has their permissions', async () => {
  const started = start.execute();
  expect(session.getStatus()).toBe('authenticated');
  expect(await started).toEqual({ isAuthenticated: true, userData: { userId: 'ana' } });
  expect(cachedUser()).toMatchObject({ ...user, roleDetails: { role: 'auditor', permissionMap: {} } });
  expect(signIn).toHaveBeenCalledWith('ana', 'secret');
});

test('every refusal ends the session', async () => {
  get.mockResolvedValue(refused(500));
  expect(await start.execute()).toEqual({ isAuthenticated: false });
  expect([session.getStatus(), session.getAccessToken()]).toEqual(['unauthenticated', null]);
});

test.each([
  ['in offline mode', () => connectivityStateRepository.setEnabledOfflineMode(true)],
  ['when the server gives no answer', () => void get.mockResolvedValue(noAnswer)],
  ['when Firebase is out of reach', () => void signIn.mockRejectedValue({ code: 'auth/network-request-failed' })],
])('%s the person works on, and is checked once the server answers', async (_, cutOff) => {
  cutOff();
  expect(await start.execute()).toMatchObject({ isAuthenticated: true });
  expect(session.getStatus()).toBe('authenticated');

  connectivityStateRepository.setEnabledOfflineMode(false);
  signIn.mockReset();
  get.mockResolvedValue(refused(500));
  await start.finishStart();
  expect(session.getStatus()).toBe('authenticated');

  get.mockReset().mockImplementation(async (path) => respond(path));
  await start.finishStart();
  expect(cachedUser()).toMatchObject(user);
  get.mockClear();
  await start.finishStart();
  expect(get).not.toHaveBeenCalled();
});

test('a later check ends the session when the server knows it no more', async () => {
  get.mockResolvedValue(noAnswer);
  await start.execute();
  get.mockResolvedValue(refused(401));
  await start.finishStart();
  expect(session.getStatus()).toBe('unauthenticated');
});

test.each([
  ['answer', respond('/v1.0/users/ana')],
  ['refusal', refused(403)],
])('a late %s leaves the session of the next person alone', async (_, lateReply) => {
  let answer!: (reply: never) => void;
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
  const lateSignIn = async (meanwhile: () => void) => {
    let answer!: (user: never) => void;
    signIn
      .mockReset()
      .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
      .mockResolvedValue({} as never);
    const started = start.execute();
    meanwhile();
    answer({} as never);
    await started;
    await new Promise((resolve) => setTimeout(resolve));
  };
  await lateSignIn(() => {
    session.beginSession();
    session.setFirebaseCredential({ email: 'ben', password: 'his' });
  });
  expect(signIn).toHaveBeenLastCalledWith('ben', 'his');
  expect(signOut).not.toHaveBeenCalled();

  await lateSignIn(() => session.clearAuth());
  expect(signOut).toHaveBeenCalledTimes(1);
});

test('a token that expires soon is renewed first', async () => {
  session.setExpiredAt(new Date(Date.now() + 240_000));
  const renew = jest.spyOn(renewTokenUseCase, 'execute').mockImplementation(async () => {
    session.setAccessToken('new');
    return { newToken: 'new', expirationAt: new Date() };
  });
  await start.execute();
  expect(renew).toHaveBeenCalledWith({ currentToken: 'token' });
  expect(get.mock.lastCall?.[2]).toEqual({ headers: { Authorization: 'new' } });
});
