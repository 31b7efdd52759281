import { type DeviceInfo, deviceRepository } from '@/services/device/device-info';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';
import { authApiRepository } from '@/services/session/auth-api';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { type ServerUser } from '@/services/users/authed-user';
import { userQueryKey } from '@/services/users/user-query-key';

import { completeLoginUseCase } from './login-completion';

jest.mock('@/platform/secure-store');
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: { signIn: jest.fn(), signOut: jest.fn(async () => undefined) },
}));

const device = { uuid: 'this' } as DeviceInfo;
const ana = {
  userID: 'ana',
  deviceInfo: { uuid: 'old', phoneModel: 'P1' },
  loggedDevices: [{ taveloApp: { uuid: 'other' } }],
} as ServerUser;
const expiredAt = new Date('2030-01-01');
const complete = (user = ana) => completeLoginUseCase.execute({ authToken: 'token', expiredAt, user });

const register = jest.spyOn(authApiRepository, 'registerDeviceRaw');
const signIn = jest.mocked(firebaseRepository.signIn);
jest.spyOn(console, 'warn').mockImplementation();

/** A request that the test answers. */
function pending<Result = void>() {
  let answer!: (result: Result) => void;
  let fail!: (error: Error) => void;
  const promise = new Promise<Result>((resolve, reject) => ([answer, fail] = [resolve, reject]));
  return { promise, answer, fail };
}

const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

const session = () => [
  authStateRepository.getStatus(),
  authStateRepository.getAccessToken(),
  authStateRepository.getExpiredAt(),
];
const closed = ['unauthenticated', null, null];

beforeEach(() => {
  jest.spyOn(deviceRepository, 'getDeviceInfo').mockResolvedValue(device);
  register.mockResolvedValue();
  signIn.mockResolvedValue({} as never);
  // As the first step leaves it.
  authStateRepository.setStatus('initializing');
  authStateRepository.setUserId('ana');
  authStateRepository.setFirebaseCredential({ email: 'ana@demo.test', password: 'geheim' });
});

afterEach(() => {
  authStateRepository.clearAuth();
  queryClient.clear();
});

test('the session is usable once device and Firebase agree, and the roles are asked for then', async () => {
  const firebase = pending<never>();
  signIn.mockReturnValue(firebase.promise);
  const statusAtInvalidation: string[] = [];
  jest.spyOn(queryClient, 'invalidateQueries').mockImplementationOnce(async (filters) => {
    expect(filters?.queryKey).toEqual(userQueryKey.GET_USER_BY_ID('ana'));
    statusAtInvalidation.push(authStateRepository.getStatus());
  });

  const login = complete();
  await nextTurn();
  expect(register).toHaveBeenCalledWith(device, 'token');
  expect(signIn).toHaveBeenCalledWith('ana@demo.test', 'geheim');
  expect(session()).toEqual(['initializing', 'token', expiredAt]);

  firebase.answer({} as never);
  await login;
  expect(session()).toEqual(['authenticated', 'token', expiredAt]);
  expect(statusAtInvalidation).toEqual(['authenticated']);
  expect(queryClient.getQueryData(userQueryKey.GET_USER_BY_ID('ana'))).toEqual({
    userID: 'ana',
    deviceInfo: { uuid: 'this', phoneModel: 'P1' },
    loggedDevices: [{ taveloApp: { uuid: 'this' } }],
  });
});

test('a failure clears also what the other branch stores after it', async () => {
  const registration = pending();
  register.mockReturnValue(registration.promise);
  signIn.mockRejectedValue(new Error('auth/wrong-password'));
  const login = complete();
  await nextTurn();
  registration.answer();
  await expect(login).rejects.toThrow('auth/wrong-password');
  expect(session()).toEqual(closed);
});

test.each([
  ['the device is registered', register as jest.Mock],
  ['Firebase signs in', signIn as jest.Mock],
])('a session that is closed while %s stays closed', async (_name, request) => {
  const answer = pending();
  request.mockReturnValue(answer.promise);
  const login = complete();
  await nextTurn();
  authStateRepository.clearAuth();
  answer.answer();
  await expect(login).rejects.toThrow('cancelled');
  expect(session()).toEqual(closed);
  expect(firebaseRepository.signOut).toHaveBeenCalled();
});

test("nobody finds the last person's data, and the same person finds their own", async () => {
  lastSignedInUser.set('ana');
  const leave = () => {
    queryClient.setQueryData(['sites'], ['A']);
    storage.set('schedules', 'of Ana');
    storage.set('questionnaires/ana/report', 'not sent yet');
  };
  const found = () => [queryClient.getQueryData(['sites']), storage.getString('schedules')];

  leave();
  await complete();
  expect(found()).toEqual([['A'], 'of Ana']);

  await complete({ userID: 'ben' } as ServerUser);
  expect(found()).toEqual([undefined, undefined]);
  expect(storage.getString('questionnaires/ana/report')).toBe('not sent yet');
  expect(lastSignedInUser.get()).toBe('ben');
  expect(session()).toEqual(['authenticated', 'token', expiredAt]);
});
