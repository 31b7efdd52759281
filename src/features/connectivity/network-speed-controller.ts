import { atom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';

import { useNetworkState } from '@/platform/network-state';

import { LATENCY_THRESHOLD_MS, useNetworkLatency } from './network-latency';

const LATENCY_EXCELLENT_MS = 500;
const LATENCY_GOOD_MS = 1500;

/** In milliseconds, of the last measurement; nothing before the first. */
export const networkLatencyAtom = atom<number>();

/** Keeps the latency up to date. `isLatencyLoading` is true while a known one is measured again. */
function useQueryLatency() {
  const { connected } = useNetworkState();
  const { data, isError, isRefetching } = useNetworkLatency();
  const setLatency = useSetAtom(networkLatencyAtom);

  useEffect(() => {
    if (connected === undefined) return;
    if (!connected || isError) {
      setLatency(LATENCY_THRESHOLD_MS);
    } else if (data) {
      setLatency(data.latencyMs);
    }
  }, [connected, data, isError, setLatency]);

  return { isLatencyLoading: isRefetching, isConnected: connected };
}

export type NetworkStatus = 'excellent' | 'good' | 'slow';

interface NetworkLabel {
  networkStatus: NetworkStatus;
  networkColor: `#${string}`;
  /** Bars, from 1 to 4. */
  signalStrength: number;
}

/** Nothing before the first measurement. */
function useNetworkLabel(): NetworkLabel | undefined {
  const latency = useAtomValue(networkLatencyAtom);
  if (latency === undefined) return undefined;
  if (latency < LATENCY_EXCELLENT_MS) {
    return { networkStatus: 'excellent', networkColor: '#30A46B', signalStrength: 4 };
  }
  if (latency < LATENCY_GOOD_MS) {
    return { networkStatus: 'good', networkColor: '#F59E0B', signalStrength: latency < 1000 ? 3 : 2 };
  }
  return { networkStatus: 'slow', networkColor: '#E57373', signalStrength: 1 };
}

export const NetworkSpeedController = { useQueryLatency, useNetworkLabel };
