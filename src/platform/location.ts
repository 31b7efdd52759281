import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  type LocationObject,
  requestForegroundPermissionsAsync,
  watchPositionAsync,
} from 'expo-location';

import { type DeviceLocation, type Fix } from './contracts';

export { type Fix };

const accuracies = { low: Accuracy.Low, high: Accuracy.High };

const toFix = ({ coords, timestamp, mocked }: LocationObject): Fix => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  timestamp,
  mocked,
});

export const location: DeviceLocation = {
  getPermission: async () => (await getForegroundPermissionsAsync()).granted,
  askPermission: async () => (await requestForegroundPermissionsAsync()).granted,
  currentFix: async ({ accuracy }) => toFix(await getCurrentPositionAsync({ accuracy: accuracies[accuracy] })),
  async watchFixes({ accuracy, distance, interval }, onFix, onError) {
    const subscription = await watchPositionAsync(
      { accuracy: accuracies[accuracy], distanceInterval: distance, timeInterval: interval },
      (position) => onFix(toFix(position)),
      onError,
    );
    return () => subscription.remove();
  },
};
