import { type MutationMeta, QueryClientProvider } from '@tanstack/react-query';
import { Stack } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { AppState } from 'react-native';

import { type NotificationData, pushMessages } from '@/platform/push-messages';
import { failureToast, onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { authController } from '@/services/session/auth-controller';
import { authStateRepository } from '@/services/session/auth-state';
import { showMultipleLoginAtom } from '@/services/session/session-dialogs';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';

import { firebaseMessaging } from './firebase-messaging';
import { NotificationProvider } from './notification-provider';
import { setupNotificationBackgroundHandler } from './setup-notification-background-handler';

jest.mock('@/platform/push-messages', () => jest.requireActual('@/platform/push-messages.web'));
jest.mock('@/platform/secure-store');
jest.mock('@/services/env-config', () => {
  const { envConfig } = jest.requireActual('@/services/env-config');
  return { envConfig: { ...envConfig, firebase: { ...envConfig.firebase, emulatorUrl: 'http://localhost' } } };
});
jest.mock('@/services/device/device-info', () => ({
  deviceRepository: { getDeviceInfo: async () => ({ uuid: 'this-phone' }) },
}));
jest.mock('@/services/session/auth-controller', () => ({ authController: { multipleDeviceLogout: jest.fn() } }));

/** What the back end sees of a connection. */
class Connection {
  static OPEN = 1;
  static all: Connection[] = [];
  readyState = Connection.OPEN;
  sent: string[] = [];
  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onclose?: () => void;

  constructor() {
    Connection.all.push(this);
  }
  send(text: string) {
    this.sent.push(text);
  }
  close() {
    this.readyState = 3;
    this.onclose?.();
  }
  receive(message: object) {
    this.onmessage?.({ data: JSON.stringify(message) });
  }
}

const multipleDeviceLogout = jest.mocked(authController.multipleDeviceLogout);
const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));

async function openApp() {
  const Layout = () => (
    <QueryClientProvider client={queryClient}>
      <RootStoreProvider>
        <Stack />
        <NotificationProvider />
      </RootStoreProvider>
    </QueryClientProvider>
  );
  const screen = () => null;
  const app = renderRouter(
    { _layout: Layout, 'home/home-page': screen, 'home/schedule': screen, 'issues/details': screen },
    { initialUrl: '/home/home-page' },
  );
  await wait(0);
  return app;
}

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(globalThis, {
    WebSocket: Connection,
    navigator: { onLine: true },
    removeEventListener: () => undefined,
  });
  Connection.all = [];
  AppState.currentState = 'active';
  authStateRepository.setAccessToken('token-1');
  authStateRepository.setStatus('authenticated');
  rootStateStore.set(showMultipleLoginAtom, false);
  multipleDeviceLogout.mockReset().mockResolvedValue();
});

const forceLogout = { type: 'global', key: 'force-logout', value: '{"uuid":"new-phone"}' };

test.each<[string, NotificationData, boolean]>([
  ['another device that keeps the session', forceLogout, true],
  ['this device as the one that keeps it', { ...forceLogout, value: '{"uuid":"this-phone"}' }, false],
  ['no device', { ...forceLogout, value: '{}' }, false],
  ['a text that is no JSON', { ...forceLogout, value: 'new-phone' }, false],
  ['another key', { ...forceLogout, key: 'refresh' }, false],
  ['another type', { ...forceLogout, type: 'issue' }, false],
])('a message with %s', async (_, data, endsSession) => {
  jest.spyOn(console, 'warn').mockImplementation();
  setupNotificationBackgroundHandler();
  await openApp();
  const [connection] = Connection.all;

  connection!.receive({ data });
  await wait(0);
  expect(rootStateStore.get(showMultipleLoginAtom)).toBe(endsSession);
  expect(multipleDeviceLogout).not.toHaveBeenCalled();

  rootStateStore.set(showMultipleLoginAtom, false);
  AppState.currentState = 'background';
  connection!.receive({ data });
  await wait(0);
  expect(rootStateStore.get(showMultipleLoginAtom)).toBe(endsSession);
  expect(multipleDeviceLogout).toHaveBeenCalledTimes(endsSession ? 1 : 0);
});

test('a browser stays connected as long as the session, with the token of the moment', async () => {
  await openApp();
  const [first] = Connection.all;
  first!.onopen!();
  expect(first!.sent).toEqual(['token-1']);

  act(() => {
    authStateRepository.setStatus('initializing');
    authStateRepository.setAccessToken('token-2');
    authStateRepository.setStatus('authenticated');
  });
  expect(Connection.all).toHaveLength(1);

  first!.close();
  await wait(1000);
  expect(Connection.all).toHaveLength(2);
  Connection.all[1]!.onopen!();
  expect(Connection.all[1]!.sent).toEqual(['token-2']);

  Connection.all[1]!.close();
  await wait(1999);
  expect(Connection.all).toHaveLength(2);
  await wait(1);
  expect(Connection.all).toHaveLength(3);

  act(() => authStateRepository.clearAuth());
  expect(Connection.all[2]!.readyState).not.toBe(Connection.OPEN);
  await wait(120_000);
  expect(Connection.all).toHaveLength(3);
});

describe('the tapped message that started the app', () => {
  beforeEach(() => {
    const data = { type: 'issue', key: 'i1', value: '' };
    jest.spyOn(pushMessages, 'getInitialNotification').mockResolvedValueOnce({ data });
  });

  test('opens its issue once, and leaves the person alone afterwards', async () => {
    const app = await openApp();
    expect(app.getPathnameWithParams()).toBe('/issues/details?issueID=i1');
    const { router } = jest.requireActual('expo-router');
    act(() => router.replace('/home/schedule'));
    await wait(4000);
    expect(app.getPathname()).toBe('/home/schedule');
  });

  test('opens it later when the start swallowed the first attempt', async () => {
    const { router } = jest.requireActual('expo-router');
    jest.spyOn(router, 'replace').mockImplementationOnce(() => undefined);
    const app = await openApp();
    expect(app.getPathname()).toBe('/home/home-page');
    await wait(4000);
    expect(app.getPathname()).toBe('/issues/details');
  });
});

test.each([
  ['this phone', 'this-phone', ['token', 'newer token']],
  ['another device', 'new-phone', ['token']],
])('the back end learns the push token of a user whose messages go to %s', async (_, uuid, uploaded) => {
  const upload = jest.spyOn(userUsecase, 'updateNotificationToken').mockResolvedValue({} as never);
  jest.spyOn(pushMessages, 'getToken').mockResolvedValue('token');
  const refreshes: ((token: string) => void)[] = [];
  jest.spyOn(firebaseMessaging, 'onTokenRefresh').mockImplementation((listener) => {
    refreshes.push(listener);
    return () => void refreshes.splice(refreshes.indexOf(listener), 1);
  });
  await openApp();
  expect(upload).not.toHaveBeenCalled();

  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ayu'), { userID: 'ayu', uuid });
  act(() => authStateRepository.setUserId('ayu'));
  await wait(10);
  act(() => refreshes.forEach((listener) => listener('newer token')));
  await wait(10);
  expect(upload.mock.calls.flat()).toEqual(uploaded);
  act(() => authStateRepository.clearAuth());
  expect(refreshes).toEqual([]);
  upload.mockClear();
});

test('nobody reads of a push token that the back end refuses', async () => {
  const onFailure = jest.fn((error: unknown, meta?: MutationMeta) => failureToast(error, meta, () => undefined));
  const stop = onMutationFailure(onFailure);
  jest.spyOn(userUsecase, 'updateNotificationToken').mockRejectedValue(new Error('Not this one'));
  jest.spyOn(pushMessages, 'getToken').mockResolvedValue('token');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ayu'), { userID: 'ayu' });
  authStateRepository.setUserId('ayu');
  await openApp();
  await wait(10);
  stop();
  expect(onFailure.mock.results).toEqual([{ type: 'return', value: undefined }]);
});
