/*
 * Runs the home area's layout and home page in an in-memory router, among simple named screens, to
 * check offline mode, the counts, the go-to menu and signing out. The API client's `get` answers
 * from `replies`, a table by path that a test can change before or after it renders. The clock is
 * fake, so steps are followed by a wait that lets timers and promises run. The stores and the
 * query cache outlive a test, which is why `beforeEach` sets them anew.
 */
import { userEvent } from '@testing-library/react-native';
import { Redirect, router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository, showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { ROUTE } from '@/services/navigation/routes';
import { queryClient } from '@/services/query/query-client';
import { authController } from '@/services/session/auth-controller';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { HomeLayout } from './home-layout';
import { HomePage } from './home-page';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
// Jest lifts this call above the imports, so the factory can't use `logout`, which doesn't exist
// yet. `beforeEach` hands it over instead.
jest.mock('@/services/session/auth-controller', () => ({ authController: { useLogout: jest.fn() } }));

const Layout = () => (
  <AppFrame>
    <Stack />
  </AppFrame>
);

const mounted = jest.fn();
const logout = jest.fn();

/**
 * The effect has no dependencies, so `mounted` gets the name once per mount and not at a redraw.
 * That tells a screen that was kept from one that was built again.
 */
function screenCalled(name: string) {
  return function NamedScreen() {
    useEffect(() => void mounted(name), []);
    return <Text>{name}</Text>;
  };
}

const routes = {
  _layout: Layout,
  'home/_layout': HomeLayout,
  'home/home-page': HomePage,
  'home/schedule': screenCalled('the schedule'),
  'home/report': screenCalled('the reports'),
  settings: screenCalled('the settings'),
};

/**
 * The default of 500 ms also outlasts the 300 ms for which the offline notice holds itself back.
 */
const wait = (ms = 500) => act(async () => jest.advanceTimersByTimeAsync(ms));
const setOffline = async (isOffline: boolean) => {
  act(() => connectivityStateRepository.setEnabledOfflineMode(isOffline));
  await wait();
};
const goTo = async (path: string) => {
  act(() => router.push(path as never));
  await wait();
};

/** What lies over the screen comes last. */
const press = async (name: string) => {
  const button = screen.getAllByRole('button', { name }).at(-1)!;
  // Between its steps user-event waits on timers. Under a fake clock it would hang if it couldn't
  // advance that clock itself.
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(button);
  await wait();
};

/**
 * The outer `data` belongs to the client's response, the inner one to the body that the server
 * sends.
 */
const ok = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } });
const refused = { ok: false, problem: 'SERVER_ERROR', status: 500, data: { message: 'Being rebuilt' } };
const metricsPath = '/v1.0/statistics/dashboard/home-page-metrics';
const countPath = '/v1.0/schedules/lite/count';
/**
 * A value may also be a promise: the mocked `get` awaits it, so a test can hold a reply back. A
 * path without an entry gives undefined.
 */
let replies: Record<string, unknown>;
const get = jest.spyOn(apiClient.client, 'get').mockImplementation(async (path) => (await replies[path]) as never);
const requestsOf = (path: string) => get.mock.calls.filter(([requested]) => requested === path);

beforeEach(() => {
  // An hour before local midnight: in a time zone west of Greenwich, a date taken from UTC would
  // already be 2 March.
  jest.useFakeTimers({ now: new Date('2026-03-01T23:00') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.clear();
  // Has to follow `clear`, which would remove the user again.
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', displayName: 'Ana' });
  replies = {
    [metricsPath]: ok({ issuesOpen: 1500, availableStorage: 12.5 }),
    [countPath]: ok({ totalScheduled: 5, totalCompleted: 2 }),
  };
  // Forgets the recorded calls only. The implementation that reads `replies` stays.
  get.mockClear();
  mounted.mockClear();
  jest.mocked(authController.useLogout).mockReturnValue({ logout });
  logout.mockClear();
});

test('offline mode takes the place of a screen that needs the network, and of no other', async () => {
  const app = renderRouter(routes, { initialUrl: '/home/report' });
  await wait();
  await setOffline(true);
  expect(screen.queryByText('the reports')).toBeNull();
  expect(screen.getByText('You Are Offline')).toBeOnTheScreen();
  expect(app.getPathname()).toBe('/home/report');

  await setOffline(false);
  expect(screen.getByText('the reports')).toBeOnTheScreen();

  await goTo('/home/schedule');
  await goTo('/settings');
  await setOffline(true);
  act(() => router.back());
  await wait();
  expect(screen.getByText('the schedule')).toBeOnTheScreen();
  // The reports appear twice because the offline notice took their place and they were then built
  // again. The schedule appears once: it stayed mounted beneath the settings while offline mode
  // came on.
  expect(mounted.mock.calls.flat()).toEqual(['the reports', 'the reports', 'the schedule', 'the settings']);
});

test('the address of the area alone leads to the home page, also without a network', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  // The shared routes have no screen for `/home` itself, so this test adds one that redirects.
  const app = renderRouter({ ...routes, 'home/index': () => <Redirect href={ROUTE.home} /> }, { initialUrl: '/home' });
  await wait();
  expect(app.getPathname()).toBe('/home/home-page');
});

test('the home page shows no count that has not arrived, and asks for those of today at each arrival', async () => {
  // A placeholder until the next line: a promise runs its executor at once, so `arrive` is the
  // real resolve before anything is requested.
  let arrive = (_reply: unknown) => undefined as void;
  replies[metricsPath] = new Promise((resolve) => (arrive = resolve));
  connectivityStateRepository.setEnabledOfflineMode(true);
  renderRouter(routes, { initialUrl: '/home/home-page' });
  await wait();
  expect(requestsOf(metricsPath)).toHaveLength(0);

  await setOffline(false);
  expect(requestsOf(metricsPath)).toHaveLength(1);
  // The schedule count waits for the metrics: while their reply is held back, no request for it
  // has gone out.
  expect(requestsOf(countPath)).toHaveLength(0);
  expect(screen.queryByText(/\d/)).toBeNull();

  arrive(ok({ issuesOpen: 1500, availableStorage: 12.5 }));
  await wait();
  // Of 5 scheduled, 2 are completed, which leaves 3 due. 1500 is over 1000 and becomes 1500 / 1000
  // = 1.5K, while 12.5 is a smaller fraction and gets two decimals.
  expect(screen.getAllByText(/\d/).map(({ props }) => props.children.join(''))).toEqual([
    '3 due today',
    '1.5K open',
    '12.50 GB left',
  ]);

  await goTo('/settings');
  // The day changes while the home page lies beneath the settings, so coming back has to ask with
  // the new date.
  jest.setSystemTime(new Date('2026-03-02T08:00'));
  act(() => router.back());
  await wait();
  expect(requestsOf(countPath).map(([, query]) => query)).toEqual([
    { startDate: '2026-03-01', endDate: '2026-03-01', types: 'scheduled', viewBy: 'none' },
    { startDate: '2026-03-02', endDate: '2026-03-02', types: 'scheduled', viewBy: 'none' },
  ]);
});

test('counts that failed to load can be asked for again', async () => {
  replies[metricsPath] = refused;
  renderRouter(routes, { initialUrl: '/home/home-page' });
  await wait();
  expect(screen.queryByText(/\d/)).toBeNull();

  replies[metricsPath] = ok({ issuesOpen: 4 });
  await press('Retry');
  expect(screen.getByText('4 open')).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Retry' })).toBeNull();
});

test('without a network the go-to menu leads only to what works then', async () => {
  // There is a connection, but nothing says that the internet can be reached. The test expects
  // this to count as offline.
  jest.mocked(useNetworkState).mockReturnValue({ connected: true });
  const app = renderRouter(routes, { initialUrl: '/home/home-page' });
  await wait();
  await press('Go To');
  expect(screen.getByText('Some features are unavailable offline')).toBeOnTheScreen();
  await press('Reports');
  // Reports are missing from `AVAILABLE_OFFLINE_ROUTE_NAME`, so the press must not navigate.
  // Schedules are in it.
  expect(app.getPathname()).toBe('/home/home-page');
  await press('Schedules');
  expect(app.getPathname()).toBe('/home/schedule');
});

test('signing out is confirmed first, and refused offline', async () => {
  renderRouter(routes, { initialUrl: '/home/home-page' });
  await wait();
  await press('Logout Confirmation');
  await press('No');
  expect(logout).not.toHaveBeenCalled();
  await press('Logout Confirmation');
  await press('Yes');
  expect(logout).toHaveBeenCalledTimes(1);

  await setOffline(true);
  await press('Logout Confirmation');
  // Offline, the question isn't even asked: the press sets the flag for the offline message
  // instead.
  expect(screen.queryByRole('button', { name: 'Yes' })).toBeNull();
  expect(rootStateStore.get(showNotAvailableOfflineAtom)).toBe(true);
});
