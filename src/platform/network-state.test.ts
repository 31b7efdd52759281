import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

import { getNetworkState, onNetworkStateChange } from './network-state';

jest.mock('expo-network', () => ({ addNetworkStateListener: jest.fn(), getNetworkStateAsync: jest.fn() }));

test('a slow first answer does not undo a change that came before it', async () => {
  let answer: (state: NetworkState) => void = () => undefined;
  jest.mocked(getNetworkStateAsync).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  onNetworkStateChange(() => undefined);
  const reportChange = jest.mocked(addNetworkStateListener).mock.lastCall![0];

  reportChange({ isConnected: false, isInternetReachable: false });
  answer({ isConnected: true, isInternetReachable: true });
  await Promise.resolve();
  expect(getNetworkState()).toMatchObject({ connected: false, internetReachable: false });
});
