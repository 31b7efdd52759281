import { renderHook, screen } from '@testing-library/react-native';

import { useNetworkState } from '@/platform/network-state';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { renderInKit } from '@/ui/testing';

import { ConnectivityIndicator } from './connectivity-indicator';
import { useNetworkLatency } from './network-latency';
import { networkLatencyAtom, NetworkSpeedController } from './network-speed-controller';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/users/use-authed-user');
jest.mock('./network-latency');

const manual = 'Offline Mode';
const automatic = 'Auto Offline Mode - No Internet Connection';
const offDay = 'Non Operational Day';

test.each([
  // Nothing is measured yet.
  { connected: undefined, isOffline: false, isOffdayToday: false, shown: [] },
  { connected: true, isOffline: false, isOffdayToday: false, shown: ['Great'] },
  { connected: true, isOffline: false, isOffdayToday: true, shown: ['Great', offDay] },
  { connected: true, isOffline: true, isOffdayToday: false, shown: [manual] },
  { connected: false, isOffline: true, isOffdayToday: false, shown: [automatic] },
  { connected: false, isOffline: true, isOffdayToday: true, shown: [`${offDay} ● ${automatic}`] },
])('$shown', ({ connected, isOffline, isOffdayToday, shown }) => {
  jest.mocked(useNetworkState).mockReturnValue({ connected });
  jest.mocked(useAuthedUser).mockReturnValue({ data: { isOffdayToday } } as never);
  jest.mocked(useNetworkLatency).mockReturnValue({ data: { latencyMs: 80 } } as never);
  connectivityStateRepository.setEnabledOfflineMode(isOffline);

  renderInKit(
    <RootStoreProvider>
      <ConnectivityIndicator />
    </RootStoreProvider>,
  );
  expect(screen.queryAllByText(/./).map(({ props }) => props.children)).toEqual(shown);
});

test.each([
  [499, 'excellent', 4],
  [500, 'good', 3],
  [999, 'good', 3],
  [1000, 'good', 2],
  [1499, 'good', 2],
  [1500, 'slow', 1],
])('%i ms is %s, with %i bars', (latency, networkStatus, signalStrength) => {
  rootStateStore.set(networkLatencyAtom, latency);
  const { result } = renderHook(NetworkSpeedController.useNetworkLabel, { wrapper: RootStoreProvider });
  expect(result.current).toMatchObject({ networkStatus, signalStrength });
});
