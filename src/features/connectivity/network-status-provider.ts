import { atom, useSetAtom } from 'jotai';
import { useEffect } from 'react';

import { useNetworkState } from '@/platform/network-state';

/** Whether the phone has any connection; false until that is known. */
export const isConnectedAtom = atom(false);

export function useNetworkChecker() {
  const { connected = false } = useNetworkState();
  const setIsConnected = useSetAtom(isConnectedAtom);
  useEffect(() => setIsConnected(connected), [connected, setIsConnected]);
}

export function NetworkStatusProvider() {
  useNetworkChecker();
  return null;
}
