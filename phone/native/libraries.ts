import { version } from 'react-native-nitro-modules/package.json';

import { device } from './device';
import { world } from './engine';
import { ignored, later, nothing, standIn } from './native-code';
import { provide } from './react-native';

/** Native modules of the libraries beside Expo's. */
const { hardware, storage, Buffer } = device;
const { width, height, insets } = hardware;

/** The key-value store (HybridMMKV.cpp). A value is read back only as the type that it was written as. */
function createMMKV({ id }: { id: string }) {
  const values = storage.open(id);
  const readAs = (type: string) => (key: string) => {
    const value = values.get(key);
    return typeof value === type ? value : undefined;
  };
  return standIn('The key-value store', {
    getString: readAs('string'),
    getNumber: readAs('number'),
    getBoolean: readAs('boolean'),
    set: (key: string, value: unknown) => void values.set(key, value),
    contains: (key: string) => values.has(key),
    remove: (key: string) => values.delete(key),
    getAllKeys: () => [...values.keys()],
    clearAll: () => values.clear(),
    addOnValueChangedListener: () => ({ remove: nothing }),
    // Whether another process wrote: the app has none.
    checkContentChanged: nothing,
  });
}
const hybridObjects: Record<string, object> = {
  MMKVFactory: { defaultMMKVInstanceId: 'mmkv.default', createMMKV, initializeMMKV: nothing },
  MMKVPlatformContext: { getBaseDirectory: () => '/mmkv', getAppGroupDirectory: nothing },
};
const installNitro = () => {
  world.NitroModulesProxy = {
    version,
    createHybridObject: (name: string) => hybridObjects[name],
    hasHybridObject: (name: string) => name in hybridObjects,
  };
};

const firebaseApp = {
  NATIVE_FIREBASE_APPS: [
    {
      appConfig: { name: '[DEFAULT]', automaticDataCollectionEnabled: true },
      options: { apiKey: 'key', appId: '1:1:android:1', projectId: 'demo-tavelo', messagingSenderId: '1' },
    },
  ],
  FIREBASE_RAW_JSON: '{}',
};
const messaging = { isAutoInitEnabled: true, isRegisteredForRemoteNotifications: true };

/** Errors that the app reports: lines of JSON, one of which holds the exception. */
function readReport(envelope: string) {
  for (const line of Buffer.from(envelope, 'base64').toString().split('\n')) {
    if (!line.includes('"exception"')) continue;
    for (const { type, value } of JSON.parse(line).exception.values) device.fail(`The app reported ${type}: ${value}`);
  }
}

provide({
  NitroModules: { install: installNitro },
  RNCSafeAreaContext: {
    getConstants: () => ({ initialWindowMetrics: { insets, frame: { x: 0, y: 0, width, height } } }),
  },
  RNCWebViewModule: {},
  RNSModule: { getConstants: () => ({}) },
  RNViewShot: {
    captureRef: later(() => device.takePicture('view.jpg').uri),
    releaseCapture: (uri: string) => device.files.remove(uri),
  },
  RNSentry: {
    ...ignored('enableNativeFramesTracking', 'setTag', 'setUser', 'setContext', 'setExtra', 'addBreadcrumb'),
    fetchNativeSdkInfo: later(() => ({ name: 'sentry.native', version: '1.0.0' })),
    fetchModules: later(() => null),
    fetchNativeAppStart: later(() => null),
    fetchNativeFrames: later(() => null),
    getNewScreenTimeToDisplay: later(() => null),
    popTimeToDisplayFor: later(() => null),
    initNativeSdk: later(() => true),
    captureEnvelope: later(readReport),
    fetchNativeDeviceContexts: later(() => ({})),
    fetchNativeRelease: later(() => ({ id: 'app', version: '1.0.0', build: '1' })),
  },
  NativeRNFBTurboApp: {
    getConstants: () => firebaseApp,
    ...firebaseApp,
    ...ignored('eventsNotifyReady', 'eventsAddListener', 'eventsRemoveListener'),
  },
  // Firebase copies the members that it finds, one by one.
  NativeRNFBTurboMessaging: {
    getConstants: () => messaging,
    ...messaging,
    getToken: later(() => 'push-token'),
    hasPermission: later(() => 1),
    requestPermission: later(() => 1),
    getInitialNotification: later(() => null),
    getDidOpenSettingsForNotification: later(() => false),
    registerForRemoteNotifications: later(() => true),
    signalBackgroundMessageHandlerSet: nothing,
  },
});
