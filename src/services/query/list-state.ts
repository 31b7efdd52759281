import { type UseQueryResult } from '@tanstack/react-query';

import { useNetworkState } from '@/platform/network-state';

export type ListState = 'loading' | 'ready' | 'failed' | 'offline';

/**
 * What the list of a query shows. `refetch` of the query is what "try again" does.
 * `isOffline` says that its error only means that the phone doesn't have the list.
 */
export function useListState(
  { data, error, isFetching, isPaused }: UseQueryResult<unknown>,
  isOffline = false,
): ListState {
  const isNetworkKnown = useNetworkState().connected !== undefined;
  if (data !== undefined) return 'ready';
  if (isFetching) return 'loading';
  // Offline mode is on until the network has been heard of.
  if (isPaused || isOffline) return isNetworkKnown ? 'offline' : 'loading';
  return error ? 'failed' : 'loading';
}
