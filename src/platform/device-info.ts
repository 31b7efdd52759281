import { getAndroidId, getIosIdForVendorAsync } from 'expo-application';
import { getCarrierNameAsync } from 'expo-cellular';
import { brand, modelName, osName, osVersion, platformApiLevel, totalMemory } from 'expo-device';
import { Paths } from 'expo-file-system';
import { Platform } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';

import { type ReadDeviceDetails } from './contracts';

/** In points. A status bar beside a notch is higher. */
const PLAIN_STATUS_BAR = 24;

async function deviceId() {
  const id = Platform.OS === 'ios' ? await getIosIdForVendorAsync() : getAndroidId();
  if (!id) {
    // An iPhone that was restarted and not unlocked yet. Another id in its place would be another device.
    throw new Error('The phone does not give its id yet');
  }
  return id;
}

export const readDeviceDetails: ReadDeviceDetails = async () => ({
  apiLevel: platformApiLevel,
  brand,
  modelName,
  osName,
  osVersion,
  carrier: (await getCarrierNameAsync()) ?? '',
  hasNotch: (initialWindowMetrics?.insets.top ?? 0) > PLAIN_STATUS_BAR,
  locale: Intl.DateTimeFormat().resolvedOptions().locale,
  totalMemory: totalMemory ?? 0,
  totalStorage: Paths.totalDiskSpace,
  freeStorage: Paths.availableDiskSpace,
  uuid: await deviceId(),
});
