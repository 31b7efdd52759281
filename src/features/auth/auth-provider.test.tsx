import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';
import { AppState } from 'react-native';

import { RefusalError } from '@/services/api/refusal-error';
import { locationAtom } from '@/services/location/location-state';
import { queryClient } from '@/services/query/query-client';
import { authController } from '@/services/session/auth-controller';
import { authStateRepository } from '@/services/session/auth-state';
import { showMultipleLoginAtom } from '@/services/session/session-dialogs';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { type AuthedUser } from '@/services/users/authed-user';
import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';

import { useForceLogoutBgHandler, useMissingRole } from './auth-provider';

let mockPathname: string;
jest.mock('@/services/navigation/use-router', () => ({ useRouter: () => ({ pathname: mockPathname }) }));
jest.mock('@/platform/push-messages', () => jest.requireActual('@/platform/push-messages.web'));
jest.mock('@/platform/secure-store');
jest.mock('@/services/device/device-info', () => ({
  deviceRepository: { getDeviceInfo: async () => ({ uuid: 'this-phone' }) },
}));
jest.mock('@/services/session/auth-controller', () => ({
  authController: { multipleDeviceLogout: jest.fn(async () => undefined) },
}));

const userOn = (...devices: (string | undefined)[]) =>
  ({ userID: 'ayu', loggedDevices: devices.map((uuid) => ({ taveloApp: uuid ? { uuid } : undefined })) }) as AuthedUser;

const fetchUser = jest.spyOn(userUsecase, 'getUserWithRoleById');
const settle = () => act(async () => jest.advanceTimersByTimeAsync(10));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>{children}</RootStoreProvider>
  </QueryClientProvider>
);

/** The app at a path, for a user who was on this phone when it was last asked. */
async function openApp(path: string) {
  mockPathname = path;
  const setState = jest.spyOn(AppState, 'addEventListener');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ayu'), userOn('this-phone'));
  renderHook(useForceLogoutBgHandler, { wrapper });
  await settle();
  return async () => {
    for (const state of ['background', 'active'] as const) {
      act(() => setState.mock.calls.forEach(([, listener]) => listener(state)));
    }
    await settle();
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  AppState.currentState = 'active';
  queryClient.clear();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ayu');
  rootStateStore.set(showMultipleLoginAtom, false);
});

test.each([
  ['/gallery', userOn('new-phone', 'this-phone'), true],
  ['/gallery', userOn('this-phone', 'old-phone'), false],
  ['/gallery', userOn(undefined, 'new-phone'), false],
  ['/gallery', userOn(), false],
  ['/', userOn('new-phone'), false],
  ['/login', userOn('new-phone'), false],
  ['/forgot-password', userOn('new-phone'), false],
  ['/account-activation', userOn('new-phone'), false],
])('back at %s with %j', async (path, user, endsSession) => {
  const resume = await openApp(path);
  fetchUser.mockResolvedValue(user);
  await resume();
  expect(fetchUser).toHaveBeenCalledTimes(1);
  expect(authController.multipleDeviceLogout).toHaveBeenCalledTimes(endsSession ? 1 : 0);
  expect(rootStateStore.get(showMultipleLoginAtom)).toBe(endsSession);
});

test('a location prompt that closes is no return to the app', async () => {
  const resume = await openApp('/gallery');
  act(() => rootStateStore.set(locationAtom, (state) => ({ ...state, isRequestingPermission: true })));
  await resume();
  expect(fetchUser).not.toHaveBeenCalled();
});

test('a role that could not be had at the login is asked for by the next screen, but not within ten seconds', async () => {
  mockPathname = '/home/home-page';
  fetchUser.mockRejectedValue(new RefusalError('Not now'));
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ayu'), userOn('this-phone'));
  const { rerender } = renderHook(useMissingRole, { wrapper });
  const open = async (path: string) => {
    mockPathname = path;
    rerender({});
    await settle();
    return fetchUser.mock.calls.length;
  };
  expect(await open('/home/home-page')).toBe(1);
  expect(await open('/home/schedule')).toBe(1);
  jest.advanceTimersByTime(10_000);
  fetchUser.mockResolvedValue({ ...userOn('this-phone'), roleDetails: {} } as AuthedUser);
  expect(await open('/home/issues')).toBe(2);
  jest.advanceTimersByTime(10_000);
  expect(await open('/gallery')).toBe(2);
});
