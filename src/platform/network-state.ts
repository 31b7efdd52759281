import { addNetworkStateListener, getNetworkStateAsync, type NetworkState as Reported } from 'expo-network';
import { useSyncExternalStore } from 'react';

/** Undefined: not reported yet. */
export type NetworkState = { connected?: boolean; internetReachable?: boolean; type?: string };

let current: NetworkState = {};
const listeners = new Set<() => void>();

function report({ isConnected, isInternetReachable, type }: Reported) {
  current = { connected: isConnected, internetReachable: isInternetReachable, type };
  listeners.forEach((listener) => listener());
}

let isListening = false;

export function onNetworkStateChange(listener: () => void): () => void {
  listeners.add(listener);
  if (!isListening) {
    isListening = true;
    addNetworkStateListener(report);
    getNetworkStateAsync().then(
      // A change that was reported while this was on its way is newer.
      (first) => current.connected === undefined && report(first),
      // Without an answer the state stays unknown, which counts as no network.
      () => undefined,
    );
  }
  return () => void listeners.delete(listener);
}

export const getNetworkState = () => current;

export const useNetworkState = () => useSyncExternalStore(onNetworkStateChange, getNetworkState, getNetworkState);
