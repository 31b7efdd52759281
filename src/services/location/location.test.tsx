import { act, render } from '@testing-library/react-native';
import { getDefaultStore, Provider } from 'jotai';

import { rootStateStore } from '@/services/stores/root-state-store';

import { getLocation } from './get-location';
import { LocationProvider } from './location-provider';
import { locationAtom } from './location-state';
import { useLocationController } from './use-location-controller';

jest.mock('@/services/navigation/use-router', () => ({ useIsInFront: () => true }));
let mockIsAllowed = false;
let mockLatitude = -6;
const mockAsk = jest.fn(async () => mockIsAllowed);
const mockWatch = jest.fn(async () => () => undefined);
jest.mock('@/platform/location', () => ({
  location: {
    getPermission: async () => mockIsAllowed,
    askPermission: () => mockAsk(),
    currentFix: async () => ({ latitude: mockLatitude, longitude: 106, timestamp: Date.now() }),
    watchFixes: () => mockWatch(),
  },
}));

function CheckIn() {
  useLocationController();
  return null;
}

test('a screen that closes at once leaves neither the watch nor the wait for a permission prompt on', async () => {
  jest.useFakeTimers();
  const location = () => getDefaultStore().get(locationAtom);
  const app = render(
    <>
      <LocationProvider />
      <CheckIn />
    </>,
  );
  await act(async () => jest.advanceTimersByTime(300));
  expect(location()).toMatchObject({ prefetch: true, isRequestingPermission: true });

  app.rerender(<LocationProvider />);
  await act(async () => jest.advanceTimersByTime(1000));
  expect(location()).toMatchObject({ prefetch: false, isRequestingPermission: false });
});

test('the position is watched as soon as it may be, and a permission asked for only when none was refused', async () => {
  jest.useFakeTimers();
  const look = async (isAllowed: boolean) => {
    mockIsAllowed = isAllowed;
    await act(getLocation);
    await act(async () => jest.advanceTimersByTime(300));
    return [
      mockAsk.mock.calls.length,
      mockWatch.mock.calls.length,
      rootStateStore.get(locationAtom).isLocationAcquired,
    ];
  };
  mockAsk.mockClear();
  render(
    <Provider store={rootStateStore}>
      <LocationProvider />
      <CheckIn />
    </Provider>,
  );
  expect(await look(false)).toEqual([1, 0, false]);
  expect(await look(false)).toEqual([1, 0, false]);
  expect(await look(true)).toEqual([2, 1, true]);
  expect(await look(true)).toEqual([2, 1, true]);

  // Lost for a moment. While the person is being asked, nobody else asks.
  let answer = (_isAllowed: boolean) => {};
  mockAsk.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  expect(await look(false)).toEqual([3, 1, false]);
  expect(await look(true)).toEqual([3, 1, true]);
  await act(async () => answer(true));
  expect(await look(true)).toEqual([3, 2, true]);
});

test('where the phone was before a refusal says nothing of where it is when that ends', async () => {
  mockIsAllowed = true;
  await getLocation();
  mockLatitude = -7;
  expect(await getLocation()).toMatchObject({ latitude: -6 });
  mockIsAllowed = false;
  await getLocation();
  mockIsAllowed = true;
  expect(await getLocation()).toMatchObject({ latitude: -7 });
});
