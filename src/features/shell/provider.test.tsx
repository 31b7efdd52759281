/*
 * Mounts the app-wide provider tree under a test router and judges it by the texts on the screen.
 * Each test opens the app with `openApp`, and `settle` lets timers run before the expectations.
 * The atom store, the storage and the query client are shared modules that outlast a test, so
 * atoms and spies are put back and the query cache is cleared.
 */
import { type MutationMeta } from '@tanstack/react-query';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository, showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { showLoggedOutDialogAtom } from '@/services/session/session-dialogs';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { Provider } from './provider';

// The last test rests on this answer: a connected, reachable network is what ends offline mode.
jest.mock('expo-network', () => ({
  addNetworkStateListener: jest.fn(),
  getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true, type: 'WIFI' }),
}));

jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));
jest.mock('@/platform/secure-store');

/**
 * Moves the fake clock inside `act`, so that timers due within 500 ms and the renders they cause
 * are done first.
 */
const settle = () => act(async () => jest.advanceTimersByTimeAsync(500));

async function openApp() {
  const Layout = () => (
    <Provider>
      <Text>screen</Text>
    </Provider>
  );
  // The layout draws no slot for its routes, so both need only exist as paths.
  const app = renderRouter({ _layout: Layout, index: () => null, login: () => null }, { initialUrl: '/' });
  await settle();
  return app;
}

afterEach(() => queryClient.clear());

test('what a phone draws over the screens still finds translations, state and the router', async () => {
  await openApp();
  expect(screen.getByText('screen')).toBeOnTheScreen();

  await act(async () => rootStateStore.set(showNotAvailableOfflineAtom, true));
  await settle();
  expect(screen.getByText('Not Available Offline')).toBeOnTheScreen();
  await act(async () => rootStateStore.set(showNotAvailableOfflineAtom, false));

  await act(async () => rootStateStore.set(showLoggedOutDialogAtom, true));
  await settle();
  expect(screen.getByText('Session Expired')).toBeOnTheScreen();
  await act(async () => rootStateStore.set(showLoggedOutDialogAtom, false));
});

test('the app opens on a phone without room', async () => {
  // Writes throw from before the first render until `mockRestore`, so the mount itself has to
  // survive them.
  const set = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  await openApp();
  expect(screen.getByText('screen')).toBeOnTheScreen();
  set.mockRestore();
});

test('offline mode ends once the network state is known, and a failed change is told', async () => {
  // Set before the mount: the `false` read below must come from something that ran while the app
  // opened.
  connectivityStateRepository.setEnabledOfflineMode(true);
  await openApp();
  expect(connectivityStateRepository.getEnabledOfflineMode()).toBe(false);

  const fail = async (error: Error, meta?: MutationMeta) => {
    // Built straight in the cache, without a component. The catch below swallows the rejection, so
    // the toast can come only from the app-wide listener.
    const mutation = queryClient
      .getMutationCache()
      .build(queryClient, { mutationFn: () => Promise.reject(error), meta });
    await act(async () => mutation.execute(undefined).catch(() => undefined));
    await settle();
  };
  await fail(new Error('No such site'), { errorMessage: () => 'Failed to save' });
  expect(screen.getByText('Failed to save')).toBeOnTheScreen();
  expect(screen.getByText('No such site')).toBeOnTheScreen();

  // A server that says nothing of use: the person reads what to do.
  const renewal = new Error('Token renewal failed', { cause: new ServerError(502, undefined) });
  // A bare status text and a server error hidden in `cause` both lead to the general advice, while
  // a 503 with words of its own keeps them.
  for (const error of [new ServerError(500, 'Internal Server Error'), renewal]) {
    await fail(error);
    expect(screen.getByText('Please try again later.')).toBeOnTheScreen();
    await fail(new ServerError(503, 'Closed until noon'));
    expect(screen.getByText('Closed until noon')).toBeOnTheScreen();
  }
});
