import { type UseQueryResult } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';

import * as network from '@/platform/network-state';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { useListState } from './list-state';

// Without a network, a request waits for ten seconds before it fails.
const asked = { isFetching: true, isPaused: false, error: null } as UseQueryResult<unknown>;

test('while a request waits for the session, the list is loading', () => {
  jest.spyOn(network, 'useNetworkState').mockReturnValue({ connected: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  const waiting = { ...asked, isFetching: false, isPaused: true } as UseQueryResult<unknown>;
  const { result } = renderHook(() => useListState(waiting), { wrapper: RootStoreProvider });
  expect(result.current).toBe('loading');
});

test.each([
  ['the server is asked', undefined, 'offline'],
  ['the phone is asked', false, 'loading'],
])('in offline mode, while %s, the list is %3$s', (_, isMissing, state) => {
  jest.spyOn(network, 'useNetworkState').mockReturnValue({ connected: false });
  connectivityStateRepository.setEnabledOfflineMode(true);
  const { result } = renderHook(() => useListState(asked, isMissing), { wrapper: RootStoreProvider });
  expect(result.current).toBe(state);
});
