import { useNetworkState } from '@/platform/network-state';
import { isWebPage } from '@/services/api/no-answer-error';
import { envConfig } from '@/services/env-config';
import { useQuery } from '@/services/query/queries';

/** Stands for a failed probe, and for no connection at all. */
export const LATENCY_THRESHOLD_MS = 2500;

const PROBES = 3;
const PROBE_SPACING = 1000;
const PROBE_TIMEOUT = 5000;
const MEASUREMENT_INTERVAL = 300_000;

async function probe(): Promise<number> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), PROBE_TIMEOUT);
  const start = performance.now();
  try {
    // Not through the HTTP client, which may hold requests. A kept copy of the reply would say nothing of the network.
    const reply = await fetch(envConfig.healthUrl, { signal: abort.signal, cache: 'no-store' });
    const latency = performance.now() - start;
    return reply.ok && !isWebPage(await reply.text()) ? latency : LATENCY_THRESHOLD_MS;
  } catch {
    return LATENCY_THRESHOLD_MS;
  } finally {
    clearTimeout(timer);
  }
}

/** The slowest of three probes. Never fails. */
export async function measureLatency(): Promise<{ latencyMs: number }> {
  const results = [await probe()];
  while (results.length < PROBES) {
    await new Promise((resolve) => setTimeout(resolve, PROBE_SPACING));
    results.push(await probe());
  }
  return { latencyMs: Math.max(...results) };
}

/** Measures when the network changes, and every five minutes. */
export function useNetworkLatency() {
  const { type, connected, internetReachable } = useNetworkState();
  return useQuery({
    queryKey: ['networkLatency', type, connected, internetReachable],
    queryFn: async () => (connected ? measureLatency() : { latencyMs: LATENCY_THRESHOLD_MS, isOffline: true }),
    refetchInterval: MEASUREMENT_INTERVAL,
    refetchOnWindowFocus: false,
    retry: false,
    staleTime: MEASUREMENT_INTERVAL,
  });
}
