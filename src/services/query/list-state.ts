import { type UseQueryResult } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';

import { useNetworkState } from '@/platform/network-state';
import { enableOfflineModeAtom } from '@/services/connectivity/connectivity-state';

export type ListState = 'loading' | 'ready' | 'failed' | 'offline';

/**
 * What the list of a query shows. `refetch` of the query is what "try again" does.
 * `isMissing`: in offline mode the query asks the phone, which doesn't have the list. All others would wait for the network.
 */
export function useListState(
  { data, error, isFetching, isPaused }: Pick<UseQueryResult<unknown>, 'data' | 'error' | 'isFetching' | 'isPaused'>,
  isMissing = true,
): ListState {
  const isNetworkKnown = useNetworkState().connected !== undefined;
  const isOffline = useAtomValue(enableOfflineModeAtom);
  if (data !== undefined) return 'ready';
  // Offline mode is on until the network has been heard of. Without it, a paused query waits for the session.
  if (isOffline && (isPaused || isMissing)) return isNetworkKnown ? 'offline' : 'loading';
  if (isFetching) return 'loading';
  return error ? 'failed' : 'loading';
}
