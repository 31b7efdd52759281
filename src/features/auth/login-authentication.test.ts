import { type DeviceInfo, deviceRepository } from '@/services/device/device-info';
import { authApiRepository, type LoginReply } from '@/services/session/auth-api';
import { AuthError } from '@/services/session/auth-error';
import { authStateRepository } from '@/services/session/auth-state';
import { type ServerUser } from '@/services/users/authed-user';

import { authenticateUserUseCase } from './login-authentication';

jest.mock('@/platform/secure-store');

const credentials = { email: 'Ana', password: 'geheim' };
const ana = { userID: 'ana' } as ServerUser;
const reply = (user: ServerUser) => ({ data: { authorization: 'token', user, expiresIn: 60 } });

const login = jest.spyOn(authApiRepository, 'login');
const getDeviceInfo = jest.spyOn(deviceRepository, 'getDeviceInfo');
const warn = jest.spyOn(console, 'warn').mockImplementation();

const session = () => ({
  status: authStateRepository.getStatus(),
  userID: authStateRepository.getUserId(),
  credential: authStateRepository.getFirebaseCredential(),
});

beforeEach(() => {
  authStateRepository.clearAuth();
  getDeviceInfo.mockResolvedValue({ uuid: 'this' } as DeviceInfo);
});

test.each([
  [undefined, false],
  [[], false],
  [[{}, { taveloApp: { uuid: '' } }], false],
  [[{ taveloApp: { uuid: 'other' } }], true],
  [[{ taveloApp: { uuid: 'other' } }, { taveloApp: { uuid: 'this' } }], false],
])('with the account signed in on %j, another device has to go: %p', async (loggedDevices, isMultipleDeviceLogin) => {
  const user = { ...ana, loggedDevices };
  login.mockResolvedValue(reply(user));
  const result = await authenticateUserUseCase.execute(credentials);
  expect(result).toMatchObject({ authToken: 'token', isMultipleDeviceLogin, user });
  expect(session()).toEqual({ status: 'initializing', userID: 'ana', credential: credentials });
});

test('a reply without a lifetime gives an hour', async () => {
  login.mockResolvedValue({ data: { authorization: 'token', user: ana } });
  const start = Date.now();
  const { expiredAt } = await authenticateUserUseCase.execute(credentials);
  expect((expiredAt.getTime() - start) / 1000).toBeCloseTo(3600, 0);
  expect(warn).toHaveBeenCalled();
});

test.each<[string, () => void]>([
  ['wrong-password', () => login.mockRejectedValue(new AuthError('wrong-password', 'Wrong password'))],
  ['Invalid response', () => login.mockResolvedValue({ data: { authorization: 'token' } })],
  ['Invalid response', () => login.mockResolvedValue({ data: { user: ana } })],
  ['Device info not available', () => getDeviceInfo.mockRejectedValue(new Error('Device info not available'))],
])('a login that fails with "%s" stores nothing', async (message, prepare) => {
  login.mockResolvedValue(reply(ana));
  prepare();
  await expect(authenticateUserUseCase.execute(credentials)).rejects.toThrow(message);
  expect(session()).toEqual({ status: 'error', userID: null, credential: null });
});

test('a login whose session was closed meanwhile leaves it closed', async () => {
  let answer = (_reply: LoginReply) => {};
  login.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const running = authenticateUserUseCase.execute(credentials);
  authStateRepository.clearAuth();
  answer(reply(ana));
  await expect(running).rejects.toThrow('cancelled');
  expect(session()).toEqual({ status: 'unauthenticated', userID: null, credential: null });
});
