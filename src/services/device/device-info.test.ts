/*
 * Runs the device repository on the browser's reading of the device and checks the record it
 * makes. `openIn` replaces the global `navigator`, and that replacement stays for the tests after
 * it. The tests cover the names read from user agents, an id that lasts, and the refusal when a
 * name is absent.
 */
import { DEVICE_ID_ENTRY } from '@/platform/device-info-entry';
import * as platform from '@/platform/device-info.web';
import { storage } from '@/services/stores/storage';

import { deviceRepository } from './device-info';

// The repository and the `platform` import share one module object this way, so the spy in the
// last test also reaches the repository.
jest.mock('@/platform/device-info', () => jest.requireActual('@/platform/device-info.web'));

function openIn(userAgent: string) {
  // A quota of 3 MiB with 1 MiB in use gives the total of 3 and the 2 free that each row expects.
  const storageManager = { estimate: async () => ({ quota: 3 * 1_048_576, usage: 1_048_576 }) };
  // Without `configurable` the second call would throw, because the property could not be defined
  // again.
  Object.defineProperty(globalThis, 'navigator', {
    value: { userAgent, language: 'id-ID', storage: storageManager },
    configurable: true,
  });
}

// The Edge text also holds "Chrome/" and "Safari/", and the iPhone text holds "Mac OS X", so
// trying the broader name first fails a row.
test.each([
  [
    'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/141.0.0.0 Safari/537.36',
    ['Chrome', '141.0.0.0', 'Linux', 'unknown'],
  ],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.5 Mobile/15E148 Safari/604.1',
    ['Safari', '18.5', 'iOS', '18.5'],
  ],
  [
    'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/141.0.0.0 Safari/537.36 Edg/141.0.3537.57',
    ['Edge', '141.0.3537.57', 'Windows', '10.0'],
  ],
  ['Mozilla/5.0 (Android; Mobile; rv:143.0) Gecko/143.0 Firefox/143.0', ['Firefox', '143.0', 'Android', 'unknown']],
  ['something new', ['Browser', 'unknown', 'Unknown system', 'unknown']],
])('a browser can be registered as a device: %s', async (userAgent, names) => {
  openIn(userAgent);
  const info = await deviceRepository.getDeviceInfo();
  expect([info.phoneBrand, info.phoneModel, info.phoneOS, info.phoneOSVersion]).toEqual(names);
  expect(info).toMatchObject({ apiLevel: -1, totalStorage: 3, freeStorage: 2 });
  expect(Object.values(info)).not.toContain(undefined);
  expect(Object.values(info)).not.toContain(NaN);
});

test('a browser stays the same device after a sign-out', async () => {
  openIn('');
  const { uuid } = await deviceRepository.getDeviceInfo();
  expect(uuid).toMatch(/^[\da-f-]{36}$/);
  // Only this entry outlives the clearing, so an equal id afterwards must come from it.
  const kept = storage.getString(DEVICE_ID_ENTRY)!;
  storage.clear();
  storage.set(DEVICE_ID_ENTRY, kept);
  expect((await deviceRepository.getDeviceInfo()).uuid).toBe(uuid);
});

test('a phone that hides its model says what it told', async () => {
  // Read before the spy is set, so that the null model is the one thing that makes the repository
  // refuse.
  const details = await platform.readDeviceDetails();
  jest.spyOn(platform, 'readDeviceDetails').mockResolvedValue({ ...details, brand: 'Acme', modelName: null });
  await expect(deviceRepository.getDeviceInfo()).rejects.toMatchObject({
    message: 'Device info not available',
    cause: { brand: 'Acme', modelName: null },
  });
});
