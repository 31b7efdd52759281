import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';

import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { type AuthedUser } from './authed-user';
import { createUserId, useAuthedUser } from './use-authed-user';
import { userUsecase } from './user-usecase';

jest.mock('@/platform/secure-store');

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>{children}</RootStoreProvider>
  </QueryClientProvider>
);

test.each([undefined, null, '', ' ', 'null', 'undefined', ' ana', 'ana\n'])('%j is no user id', (id) => {
  expect(() => createUserId(id)).toThrow('Invalid user ID provided');
});

test('the user is asked for only while there is a session, also when a screen asks for a fresh record', async () => {
  const ana = { userID: 'ana' } as AuthedUser;
  const fetch = jest.spyOn(userUsecase, 'getUserWithRoleById').mockResolvedValue(ana);
  const { result, unmount } = renderHook(useAuthedUser, { wrapper });

  // After the first step of a login the id is known, and the token not yet stored.
  act(() => authStateRepository.setUserId('ana'));
  act(() => void result.current.refetch());
  expect(fetch).not.toHaveBeenCalled();

  act(() => authStateRepository.setAccessToken('token'));
  await waitFor(() => expect(result.current.data).toBe(ana));
  expect(fetch.mock.calls).toEqual([['ana']]);

  act(() => authStateRepository.clearAuth());
  expect(result.current.data).toBeUndefined();
  unmount();
  queryClient.clear();
});
