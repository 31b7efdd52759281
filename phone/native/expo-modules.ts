/*
 * Answers the calls of Expo's modules from the state of the device: its network, storage,
 * position, camera and owner. What the owner refuses or picks is read at the time of each call, so
 * a journey can change it while the app runs. A few things are remembered between calls, namely
 * the refusals counted for each permission, the timers of position watches and the way to end a
 * film. At the end everything is handed to provideExpo under the names that the app asks for.
 */
import { type Answer } from '../device/network';
import { type Owner } from '../device/phone';
import { device } from './device';
import { toBytes, toText } from './engine';
import { provideExpo, SharedObject, SharedRef, tellFrom } from './expo';
import { ignored, later, own, toError } from './native-code';
import { isAndroid } from './react-native';

/** The device as Expo's modules tell of it. */
const { hardware, owner, network, files, fonts, crypto, Buffer, takePicture, tasks } = device;

/** expo/fetch: the body is there when `start` is done. */
class NativeResponse extends SharedObject {
  /**
   * Filled in by NativeRequest when the network answers. Until then the status is -1 and the body
   * is empty.
   */
  answer?: Answer;
  get status() {
    return this.answer?.status ?? -1;
  }
  get _rawHeaders() {
    return own(Object.entries(this.answer?.headers ?? {}));
  }
  get url() {
    return this.answer?.url;
  }
  /**
   * Has to stand above the three fields that follow. Fields are set in order, and startStreaming
   * reads this one while the object is being made. The answer itself is looked up only when a body
   * is asked for.
   */
  #bytes = () => toBytes(this.answer?.body ?? new Uint8Array());
  startStreaming = later(this.#bytes);
  /**
   * toBytes makes a copy with a buffer of its own, so the whole buffer is the body and nothing
   * else.
   */
  arrayBuffer = later(() => this.#bytes().buffer);
  text = later(() => toText(this.#bytes()));
}
class NativeRequest extends SharedObject {
  #response: NativeResponse;
  #id = 0;
  constructor(response: NativeResponse) {
    super();
    // The app creates the response first and passes it in. The request fills this same object, so
    // start itself resolves with nothing.
    this.#response = response;
  }
  start(url: string, { method, headers }: { method: string; headers: [string, string][] }, body?: Uint8Array) {
    return new Promise<void>((resolve, reject) => {
      // Headers come as pairs. If a name occurs twice in the same spelling, the last value is the
      // one that is sent.
      const request = { method, url, headers: Object.fromEntries(headers), body: body && Buffer.from(body) };
      this.#id = network.send(request, {
        // Any answer resolves, even one with status 500. Only a request that gets no answer
        // rejects.
        answer: (answer) => resolve(void (this.#response.answer = answer)),
        failure: (message) => reject(toError(message, 'ERR_NETWORK')),
      });
    });
  }
  cancel() {
    network.stop(this.#id);
  }
}

/** The key chain keeps values apart by the name of their service (SecureStoreModule, in Kotlin and Swift). */
const secrets = device.storage.open('key-chain');
type SecretOptions = { keychainService?: string };
/**
 * The key "token" is stored as "key_v1:token" unless another service is named. Reading, writing
 * and deleting all build the name here, so a value is only found again with the service it was
 * written under.
 */
const secretName = (key: string, { keychainService = 'key_v1' }: SecretOptions = {}) => `${keychainService}:${key}`;
/**
 * A missing value has to be null rather than undefined.
 */
const readSecret = (key: string, options?: SecretOptions) => secrets.get(secretName(key, options)) ?? null;
const writeSecret = (value: string, key: string, options?: SecretOptions) =>
  void secrets.set(secretName(key, options), value);

/**
 * Only latitude and longitude come from the device and can change; the other numbers are fixed.
 */
function locate() {
  const { latitude, longitude } = hardware.position;
  const coords = { latitude, longitude, accuracy: 5, altitude: 10, altitudeAccuracy: 5, heading: 0, speed: 0 };
  return { coords, timestamp: Date.now(), mocked: false };
}

function networkState() {
  const isOnline = network.isOnline();
  return { type: isOnline ? 'WIFI' : 'NONE', isConnected: isOnline, isInternetReachable: isOnline };
}
// Registered once, when this module loads. The event carries the same state that
// getNetworkStateAsync gives, read after the change.
network.onChange(() => tellFrom('ExpoNetwork', 'onNetworkStateChanged', networkState()));

/**
 * The two special values of owner.picks lead to an error and to a cancelled choice; with any other
 * value a file is picked. makeFile runs only in that last case, so a cancelled choice calls for no
 * picture.
 */
function readPicked<File>(makeFile: () => File) {
  if (owner.picks === 'what is out of reach') throw new Error('Failed to read the selected file');
  return owner.picks === 'nothing' ? { canceled: true, assets: null } : { canceled: false, assets: [makeFile()] };
}

const pickDocument = () =>
  readPicked(() => {
    const { uri, fileSize: size } = takePicture('Plan.pdf');
    return { uri, size, name: 'Plan.pdf', mimeType: 'application/pdf', lastModified: Date.now() };
  });

/**
 * An iPhone hands over the original, as HEIC, unless the app wants it smaller, cut or "compatible" (MediaHandler.swift,
 * "Fast-path").
 */
function pickPicture({
  allowsEditing,
  quality = 1,
  preferredAssetRepresentationMode: mode = 'current',
}: {
  allowsEditing?: boolean;
  quality?: number;
  preferredAssetRepresentationMode?: string;
}) {
  // All four conditions must hold. An iPhone asked with no options gives IMG_0042.heic, while with
  // a quality of 0.8 it gives IMG_0042.jpg. Android gives the JPEG in every case.
  const isOriginal = !isAndroid && !allowsEditing && quality >= 1 && mode === 'current';
  const fileName = isOriginal ? 'IMG_0042.heic' : 'IMG_0042.jpg';
  const mimeType = isOriginal ? 'image/heic' : 'image/jpeg';
  return readPicked(() => ({ ...takePicture(fileName), fileName, mimeType, type: 'image' }));
}

/** Another app reads a file of this one. */
function handOver(uri: string) {
  if (!files.isFile(uri)) throw new Error(`There is no file ${uri}`);
  device.handedOver.push(decodeURIComponent(uri.replace(/.*\//, '')));
}

class ImageRef extends SharedRef {
  width = 800;
  height = 600;
  saveAsync = later(() => own(takePicture('changed.jpg', 40_000)));
}
class ImageContext extends SharedObject {
  resize() {
    // Returning the context itself lets calls be chained up to renderAsync. The size asked for is
    // not used, as an ImageRef is 800 by 600 whatever came before.
    return this;
  }
  renderAsync = later(() => new ImageRef());
}

const granted = {
  status: 'granted',
  granted: true,
  canAskAgain: true,
  expires: 'never',
  android: { accuracy: 'fine' },
};
/**
 * Builds the method names from their beginnings: "get" and "request" give getPermissionsAsync and
 * requestPermissionsAsync. Each answer is a copy, so an app that changes it does not change the
 * next one.
 */
const permissions = (...names: string[]) =>
  Object.fromEntries(names.map((name) => [`${name}PermissionsAsync`, later(() => ({ ...granted }))]));

/**
 * What the owner may refuse. Android asks twice (PermissionsService.kt), an iPhone once (EXPermissionsService.m); after
 * that only the phone's settings change it.
 */
function askable(name: Owner['refuses'][number], called: string = name) {
  // Kept for each call of askable, so asking for the camera leaves the count of the microphone
  // alone.
  let refusals = 0;
  function read() {
    if (!owner.refuses.includes(name)) return { ...granted };
    // With a refusing owner, Android reports "undetermined" at 0, "denied" but askable at 1, and
    // "denied" for good at 2. On an iPhone asking is over after the first time.
    const canAskAgain = refusals < (isAndroid ? 2 : 1);
    return { ...granted, status: refusals ? 'denied' : 'undetermined', granted: false, canAskAgain };
  }
  const ask = () => {
    // Counted before reading, so the answer to the first request already says "denied". Merely
    // reading the permission counts nothing.
    refusals++;
    return read();
  };
  return { [`get${called}PermissionsAsync`]: later(read), [`request${called}PermissionsAsync`]: later(ask) };
}

/** By its id, the timer of each watch of the position. */
const watches = new Map<number, number>();
/**
 * Used both when the app removes a watch and when the owner withdraws the permission while one is
 * running.
 */
function endWatch(watchId: number) {
  tasks.cancel(watches.get(watchId) ?? 0);
  watches.delete(watchId);
}

/** Tells where the phone is, and each time that it has moved, while its owner allows it. */
function watchPosition(watchId: number) {
  // Refusal at the start is an error that the caller gets. Refusal later on just ends the watch,
  // since by then there is no call left to answer.
  if (owner.refuses.includes('Location')) throw new Error('Not authorized to use location services');
  // An empty text differs from the JSON of any position, so the first look always tells the app
  // where it is.
  let told = '';
  const look = () => {
    if (owner.refuses.includes('Location')) return endWatch(watchId);
    // Compared as text, because the position may be changed within the same object, which a
    // comparison of references would miss.
    const place = JSON.stringify(hardware.position);
    if (place !== told) tellFrom('ExpoLocation', 'Expo.locationChanged', { watchId, location: locate() });
    told = place;
  };
  // Looks ten times a second of the device's time. The timer is stored before the first look, so
  // that endWatch finds it if that look already ends the watch.
  watches.set(watchId, tasks.every(100, look));
  // Without this first look the app would hear nothing until 100 milliseconds had passed.
  tasks.soon(look);
}

/** A film is there when it is stopped. */
let endFilm = () => {};
const filming = {
  // The promise stays open while the film runs. Recording stores its own ending in endFilm, and
  // stopRecording calls it, which makes Camera.mp4 and resolves the promise. Stopping before any
  // recording does nothing, as endFilm is still the empty function.
  record: () => new Promise((resolve) => (endFilm = () => resolve(own(takePicture('Camera.mp4'))))),
  stopRecording: later(() => endFilm()),
};

class VideoPlayer extends SharedObject {
  play() {}
  pause() {}
}

provideExpo({
  ExpoFetchModule: { NativeRequest, NativeResponse },
  // Android gives the app's description as text (ConstantsService.kt).
  ExponentConstants: {
    manifest: isAndroid ? JSON.stringify(device.manifest) : own(device.manifest),
    executionEnvironment: 'bare',
  },
  ExpoApplication: {
    applicationId: 'app.tavelo.field',
    nativeApplicationVersion: '1.0.0',
    nativeBuildVersion: '1',
    ...(isAndroid ? { androidId: 'a1b2c3d4e5f60718' } : { getIosIdForVendorAsync: later(() => 'ID-OF-THE-VENDOR') }),
  },
  ExpoDevice: {
    isDevice: true,
    brand: 'brand',
    modelName: 'model',
    osName: device.platform,
    osVersion: '14',
    platformApiLevel: isAndroid ? 34 : null,
  },
  DeviceClock: { isAutomatic: () => true },
  ExpoSecureStore: {
    AFTER_FIRST_UNLOCK: 0,
    getValueWithKeySync: readSecret,
    getValueWithKeyAsync: later(readSecret),
    setValueWithKeySync: writeSecret,
    setValueWithKeyAsync: later(writeSecret),
    deleteValueWithKeyAsync: later((key: string, options?: SecretOptions) => {
      // The braces keep the result of delete from reaching the app.
      secrets.delete(secretName(key, options));
    }),
  },
  ExpoLocation: {
    ...askable('Location', 'Foreground'),
    hasServicesEnabledAsync: later(() => true),
    getCurrentPositionAsync: later(locate),
    getLastKnownPositionAsync: later(locate),
    watchPositionImplAsync: later(watchPosition),
    removeWatchAsync: later(endWatch),
  },
  ExpoNetwork: { getNetworkStateAsync: later(networkState) },
  ExpoCrypto: {
    getRandomValues: (values: Uint8Array) =>
      void new Uint8Array(values.buffer).set(crypto.randomBytes(values.byteLength)),
    getRandomBytes: (length: number) => toBytes(crypto.randomBytes(length)),
    randomUUID: () => crypto.randomUUID(),
  },
  ExpoFontLoader: { getLoadedFonts: () => [...fonts.loaded.keys()], loadAsync: later(fonts.load) },
  ExpoAsset: { downloadAsync: later((url: string) => url) },
  ExpoSplashScreen: {
    preventAutoHideAsync: later(() => true),
    internalPreventAutoHideAsync: later(() => true),
    internalMaybeHideAsync: later(() => true),
    ...ignored('hide', 'setOptions'),
  },
  ExpoCellular: { getCarrierNameAsync: later(() => 'Carrier') },
  ExpoPushTokenManager: { getDevicePushTokenAsync: later(() => 'push-token') },
  ExpoNotificationPermissionsModule: permissions('get', 'request'),
  ExpoNotificationChannelManager: { setNotificationChannelAsync: later(() => null) },
  NotificationsServerRegistrationModule: { getRegistrationInfoAsync: later(() => null) },
  ExpoLinking: { getLinkingURL: () => null },
  ExpoUpdates: { isEnabled: false, isEmbeddedLaunch: true, runtimeVersion: '1.0.0', manifestString: null },
  ExpoImage: { Image: SharedRef },
  ExpoVideo: { VideoPlayer, VideoThumbnail: SharedRef },
  ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
  ExpoImageManipulator: { Context: ImageContext, Image: ImageRef, manipulate: () => new ImageContext() },
  ExpoMediaLibrary: { ...permissions('request'), saveToLibraryAsync: later(handOver) },
  ExpoIntentLauncher: {
    startActivity: later((action: string, { data }: { data: string }) => {
      handOver(data.replace('content://files', 'file://'));
      return own({ resultCode: 0 });
    }),
  },
  ExpoSharing: { shareAsync: later(handOver) },
  ExponentImagePicker: { launchImageLibraryAsync: later(pickPicture) },
  ExpoDocumentPicker: { getDocumentAsync: later(pickDocument) },
  ExpoCamera: {
    ViewPrototypes: { ExpoCamera: { takePicture: later(() => own(takePicture('Camera.jpg'))), ...filming } },
    ...askable('Camera'),
    ...askable('Microphone'),
  },
});
