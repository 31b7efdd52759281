import { type DeviceLocation, type Fix } from './contracts';

export { type Fix };

const toFix = ({ coords, timestamp }: GeolocationPosition): Fix => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  timestamp,
});

const currentPosition = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  );

const permissionState = async () => (await navigator.permissions.query({ name: 'geolocation' })).state;

/** The browser asks the person when a page first wants the position. */
async function askByReading() {
  try {
    await currentPosition({ maximumAge: Infinity, timeout: 10_000 });
    return true;
  } catch (error) {
    return (error as GeolocationPositionError).code !== GeolocationPositionError.PERMISSION_DENIED;
  }
}

/**
 * What the running watch saw last. While one runs, a browser keeps everybody else waiting until the device moves, so
 * this answers for it.
 */
let watched: Fix | undefined;

export const location: DeviceLocation = {
  getPermission: async () => (await permissionState()) === 'granted',
  async askPermission() {
    const state = await permissionState();
    return state === 'prompt' ? askByReading() : state === 'granted';
  },
  currentFix: async ({ accuracy }) =>
    watched ??
    toFix(await currentPosition({ enableHighAccuracy: accuracy === 'high', maximumAge: 0, timeout: 30_000 })),
  async watchFixes({ accuracy }, onFix, onError) {
    const watch = navigator.geolocation.watchPosition((position) => onFix((watched = toFix(position))), onError, {
      enableHighAccuracy: accuracy === 'high',
      maximumAge: 0,
    });
    return () => {
      navigator.geolocation.clearWatch(watch);
      watched = undefined;
    };
  },
};
