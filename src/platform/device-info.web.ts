import { type ReadDeviceDetails } from './contracts';
import { DEVICE_ID_ENTRY } from './device-info-entry';
import { keyValueStore } from './key-value-store';

const GIB = 2 ** 30;

/** Each browser also names those that it wants to be taken for: the first that fits counts. */
const browsers: [name: string, version: RegExp][] = [
  ['Edge', /Edg\w*\/([\d.]+)/],
  ['Opera', /OPR\/([\d.]+)/],
  ['Samsung Internet', /SamsungBrowser\/([\d.]+)/],
  ['Firefox', /(?:Firefox|FxiOS)\/([\d.]+)/],
  ['Chrome', /(?:Chrome|CriOS)\/([\d.]+)/],
  ['Safari', /Version\/([\d.]+)/],
];

const systems: [name: string, version: RegExp][] = [
  ['Android', /Android(?: ([\d.]+))?/],
  ['iOS', /(?:iPhone|iPad|iPod).*? OS ([\d_]+)/],
  ['macOS', /Mac OS X ([\d_.]+)/],
  ['Windows', /Windows NT ([\d.]+)/],
  ['ChromeOS', /CrOS \S+ ([\d.]+)/],
  ['Linux', /Linux/],
];

function identify(known: [name: string, version: RegExp][], fallback: string): [name: string, version: string] {
  for (const [name, version] of known) {
    const match = version.exec(navigator.userAgent);
    if (match) return [name, match[1]?.replaceAll('_', '.') ?? 'unknown'];
  }
  return [fallback, 'unknown'];
}

/** A browser has no id of its own: it makes one, once. */
function deviceId() {
  const known = keyValueStore.getString(DEVICE_ID_ENTRY);
  if (known) return known;
  const id = crypto.randomUUID();
  keyValueStore.set(DEVICE_ID_ENTRY, id);
  return id;
}

/** The browser stands for the device: its name for the brand, its version for the model. */
export const readDeviceDetails: ReadDeviceDetails = async () => {
  const [brand, modelName] = identify(browsers, 'Browser');
  const [osName, osVersion] = identify(systems, 'Unknown system');
  const { quota = 0, usage = 0 } = await navigator.storage.estimate();
  return {
    apiLevel: null,
    brand,
    modelName,
    osName,
    osVersion,
    carrier: '',
    hasNotch: false,
    // Asking `Intl` for it delays the first page by 30 ms.
    locale: navigator.language,
    // Only some browsers tell.
    totalMemory: ((navigator as { deviceMemory?: number }).deviceMemory ?? 0) * GIB,
    totalStorage: quota,
    freeStorage: quota - usage,
    uuid: deviceId(),
  };
};
