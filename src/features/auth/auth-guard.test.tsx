import { router, Slot, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { awaitedScreenAtom } from '@/services/navigation/open-screen';
import { queryClient } from '@/services/query/query-client';
import { type AuthStatus, authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';
import { AppFrame } from '@/testing/app-frame';

import { AuthGuard } from './auth-guard';

jest.mock('@/platform/secure-store');

const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));

function Layout() {
  return (
    <AppFrame>
      <Stack
        screenLayout={({ route, children }) => (route.name === 'login' ? children : <AuthGuard>{children}</AuthGuard>)}
      />
    </AppFrame>
  );
}

async function openApp(path: string, status: AuthStatus) {
  authStateRepository.setStatus(status);
  const text = (name: string) => () => <Text>{name}</Text>;
  const routes = { 'home/_layout': Slot, 'home/home-page': text('home'), gallery: text('gallery') };
  const app = renderRouter({ _layout: Layout, login: text('login'), ...routes }, { initialUrl: path });
  await wait(500);
  return app;
}

beforeEach(() => {
  jest.useFakeTimers();
  queryClient.clear();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ayu');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ayu'), { userID: 'ayu' });
});

test('a stored user sees their screen while the session is still being checked', async () => {
  await openApp('/gallery', 'initializing');
  expect(screen.getByText('gallery')).toBeOnTheScreen();
});

test('who waits in vain for their record is told so', async () => {
  queryClient.clear();
  jest.spyOn(userUsecase, 'getUserWithRoleById').mockReturnValue(new Promise(() => undefined));
  await openApp('/gallery', 'authenticated');
  expect(screen.queryByRole('button', { name: 'Retry' })).toBeNull();
  await wait(10_000);
  expect(screen.getByRole('button', { name: 'Retry' })).toBeOnTheScreen();
});

test.each([
  ['/home/home-page', false],
  ['/gallery', true],
])('when the session ends at %s, its screen gives way to the login', async (path, tellsWhy) => {
  const app = await openApp(path, 'authenticated');
  expect(app.getPathname()).toBe(path);
  act(() => authStateRepository.clearAuth());
  await wait(500);
  expect(app.getPathname()).toBe('/login');
  expect(app.getSearchParams()).toEqual({ redirect: path });
  expect(screen.queryAllByText('Please re-login')).toHaveLength(tellsWhy ? 1 : 0);
});

test('without a session, a refused login leads back to the form', async () => {
  authStateRepository.clearAuth();
  const app = await openApp('/gallery', 'error');
  await wait(500);
  expect(app.getPathname()).toBe('/login');
});

test('who signs out need not be told why, however long the login takes to come', async () => {
  const app = await openApp('/gallery', 'authenticated');
  act(() => {
    rootStateStore.set(awaitedScreenAtom, { state: 'coming' });
    authStateRepository.clearAuth();
  });
  await wait(500);
  act(() => {
    router.replace('/login');
    rootStateStore.set(awaitedScreenAtom, undefined);
  });
  await wait(500);
  expect([app.getPathname(), app.getSearchParams()]).toEqual(['/login', {}]);
  expect(screen.queryByText('Please re-login')).toBeNull();
});

test('a screen under another one leaves that one alone', async () => {
  const app = await openApp('/gallery', 'authenticated');
  act(() => router.push('/login'));
  await wait(500);
  act(() => authStateRepository.clearAuth());
  await wait(500);
  expect(app.getSearchParams()).toEqual({});

  act(() => router.back());
  await wait(500);
  expect(app.getSearchParams()).toEqual({ redirect: '/gallery' });
});
