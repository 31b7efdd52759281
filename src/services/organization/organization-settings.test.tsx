import { QueryClientProvider, type UseQueryResult } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';

import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';

import { organizationSettingsController, useUserOrganizationQuery } from './organization-settings';

jest.mock('@/platform/secure-store');

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>{children}</RootStoreProvider>
  </QueryClientProvider>
);
const get = jest.spyOn(apiClient.client, 'get');
const refused = (status: number) => ({ ok: false, problem: 'CLIENT_ERROR', status, data: {} }) as never;
const settings = { allowGallery: true, features: {} };
const answer = { ok: true, problem: null, status: 200, data: { data: settings } } as never;
const pass = (seconds: number) => act(() => jest.advanceTimersByTimeAsync(seconds * 1000));

beforeEach(() => {
  jest.useFakeTimers();
  get.mockReset();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', organizationID: 'demo' });
});
afterEach(() => queryClient.clear());

describe.each<[string, () => UseQueryResult<object>]>([
  ['features', organizationSettingsController.useFeaturesQuery],
  ['the organisation', useUserOrganizationQuery],
])('%s', (_, useSettings) => {
  const openScreen = () => renderHook(useSettings, { wrapper });

  test('a refusal is no answer: it is not repeated, and the next screen asks anew', async () => {
    get.mockResolvedValueOnce(refused(403)).mockResolvedValue(answer);
    const first = openScreen();
    await pass(5);
    // Another row of the same screen.
    openScreen();
    await pass(55);
    expect(first.result.current).toMatchObject({ isSuccess: false, data: undefined });
    expect(get).toHaveBeenCalledTimes(1);
    const next = openScreen();
    await pass(0);
    expect([first, next].map(({ result }) => result.current.data)).toEqual([settings, settings]);
  });

  test('trouble that passes is waited for', async () => {
    get.mockResolvedValueOnce(refused(429)).mockResolvedValue(answer);
    const { result } = openScreen();
    await pass(2);
    expect(result.current.data).toEqual(settings);
  });
});
