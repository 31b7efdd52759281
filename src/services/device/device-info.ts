import { nativeBuildVersion } from 'expo-application';

import { appUpdate } from '@/platform/app-update';
import { readDeviceDetails } from '@/platform/device-info';

const MIB = 1_048_576;

/** This device, as the server registers it. Sizes are in MiB, not rounded. */
export interface DeviceInfo {
  /** -1 where the platform has none. */
  apiLevel: number;
  binaryVersion: string;
  carrier: string;
  freeRAM: number;
  freeStorage: number;
  hasNotch: boolean;
  locale: string;
  phoneBrand: string;
  phoneModel: string;
  phoneOS: string;
  phoneOSVersion: string;
  totalRAM: number;
  totalStorage: number;
  /** Tells this device from the others of an account. */
  uuid: string;
}

/** Phones and some browsers tell how much memory the app uses. */
function usedMemory() {
  const { memory } = performance as { memory?: { usedJSHeapSize?: number } };
  return memory?.usedJSHeapSize ?? 0;
}

export class DeviceRepository {
  /** Measured afresh at every call. */
  async getDeviceInfo(): Promise<DeviceInfo> {
    const details = await readDeviceDetails();
    const { apiLevel, brand, modelName, osName, osVersion } = details;
    const binaryVersion = appUpdate.installedVersion ?? nativeBuildVersion ?? '-1';
    if (!brand || !modelName || !osName || !osVersion) {
      throw new Error('Device info not available', {
        cause: { apiLevel, binaryVersion, brand, modelName, osName, osVersion },
      });
    }
    return {
      apiLevel: apiLevel ?? -1,
      binaryVersion,
      carrier: details.carrier,
      freeRAM: (details.totalMemory - usedMemory()) / MIB,
      freeStorage: details.freeStorage / MIB,
      hasNotch: details.hasNotch,
      locale: details.locale,
      phoneBrand: brand,
      phoneModel: modelName,
      phoneOS: osName,
      phoneOSVersion: osVersion,
      totalRAM: details.totalMemory / MIB,
      totalStorage: details.totalStorage / MIB,
      uuid: details.uuid,
    };
  }
}

export const deviceRepository = new DeviceRepository();
