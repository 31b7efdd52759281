import { type DeviceLocation, type Fix } from './contracts';

export { type Fix };

const toFix = ({ coords, timestamp }: GeolocationPosition): Fix => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  timestamp,
});

/** What the person said while this page was open. Some browsers go on calling it "prompt", as Safari and Firefox do. */
let hasAllowed = false;

const currentPosition = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    const onPosition = (position: GeolocationPosition) => {
      hasAllowed = true;
      resolve(position);
    };
    const onError = (error: GeolocationPositionError) => {
      // The others come after the permission.
      hasAllowed = error.code !== error.PERMISSION_DENIED;
      reject(error);
    };
    navigator.geolocation.getCurrentPosition(onPosition, onError, options);
  });

async function permissionState() {
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return state === 'prompt' && hasAllowed ? 'granted' : state;
}

/** The browser asks the person when a page first wants the position. */
async function askByReading() {
  await currentPosition({ maximumAge: Infinity, timeout: 10_000 }).catch(() => undefined);
  return hasAllowed;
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
