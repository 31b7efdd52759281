import { act, render } from '@testing-library/react-native';
import { getDefaultStore } from 'jotai';

import { LocationProvider } from './location-provider';
import { locationAtom } from './location-state';
import { useLocationController } from './use-location-controller';

jest.mock('@/services/navigation/use-router', () => ({ useIsInFront: () => true }));
jest.mock('@/platform/location', () => ({
  location: { getPermission: async () => false, askPermission: async () => false },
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
