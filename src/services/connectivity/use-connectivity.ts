import { useAtomValue, useSetAtom } from 'jotai';
import { useCallback } from 'react';

import { useNetworkState } from '@/platform/network-state';

import { enableOfflineModeAtom, showNotAvailableOfflineAtom } from './connectivity-state';

/** False until the network state has reported both values. */
export function useHasInternetConnection(): boolean {
  const { connected, internetReachable } = useNetworkState();
  return connected === true && internetReachable === true;
}

export function useConnectivity() {
  const isOffline = useAtomValue(enableOfflineModeAtom);
  const showNotice = useSetAtom(showNotAvailableOfflineAtom);

  /** Wraps a press that needs the network: in offline mode it opens the notice instead. */
  const runWithConnectivityCheck = useCallback(
    (action: () => unknown) => () => {
      if (isOffline) {
        showNotice(true);
      } else {
        action();
      }
    },
    [isOffline, showNotice],
  );

  return { isOffline, runWithConnectivityCheck, hasInternetConnection: useHasInternetConnection() };
}
