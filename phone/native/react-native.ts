import { version } from 'react-native/package.json';

import { device } from './device';
import { run, world } from './engine';
import { ignored, later, nothing, standIn } from './native-code';

const { tasks, hardware } = device;
export const isAndroid = device.platform === 'android';

type Callable = Record<string, (...values: unknown[]) => unknown>;
const callable = new Map<string, () => Callable>();

/** Native code calls JavaScript: a method of a module that has registered itself. */
export const call = (name: string, method: string, ...values: unknown[]) =>
  run(() =>
    callable
      .get(name)?.()
      [method]?.(...values),
  );
export const emit = (event: string, ...values: unknown[]) => call('RCTDeviceEventEmitter', 'emit', event, ...values);

// ReactInstance.cpp
Object.assign(world, {
  RN$Bridgeless: true,
  RN$registerCallableModule: (name: string, make: () => Callable) => void callable.set(name, make),
  RN$isRuntimeReady: () => true,
  RN$useAlwaysAvailableJSErrorHandling: false,
  RN$notifyOfFatalException: nothing,
  RN$hasHandledFatalException: () => false,
  RN$inExceptionHandler: () => false,
  RN$handleException: () => false,
  __nativeComponentRegistry__hasComponent: () => true,
  // Only for views of libraries without a description in JavaScript.
  RN$LegacyInterop_UIManager_getConstants: () => ({}),
  RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({ NativeProps: {}, Commands: {}, Constants: {} }),
  RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({ bubblingEventTypes: {}, directEventTypes: {} }),
});

const modules: Record<string, object | null> = {};
/** Whoever tells events also counts who listens, which shows nowhere. */
const listening = ignored('addListener', 'removeListeners');
export function provide(known: Record<string, object>) {
  for (const [name, members] of Object.entries(known)) modules[name] = standIn(name, { ...listening, ...members });
}
world.nativeModuleProxy = new Proxy(modules, {
  get(target, name) {
    if (typeof name === 'string' && !(name in target)) device.fail(`No stand-in knows whether phones have ${name}`);
    return target[name as string];
  },
});

const { width, height, scale, fontScale, insets } = hardware;
const points = { width, height, scale, fontScale };
const pixels = { width: width * scale, height: height * scale, scale, fontScale, densityDpi: 160 * scale };
const [major, minor, patch] = version.split('.').map(Number);
const reactNativeVersion = { major, minor, patch, prerelease: null };
const linking = { getInitialURL: later(() => null), canOpenURL: later(() => true), openURL: later(() => true) };

const tellNo = (done: (is: boolean) => void) => tasks.soon(() => run(() => done(false)));

/** Views jump to where an animation leads them; its end is told after as long as one takes. */
const animations = {
  ...ignored('startOperationBatch', 'finishOperationBatch', 'createAnimatedNode', 'updateAnimatedNodeConfig'),
  ...ignored('startListeningToAnimatedNodeValue', 'stopListeningToAnimatedNodeValue', 'stopAnimation'),
  ...ignored('connectAnimatedNodes', 'disconnectAnimatedNodes', 'dropAnimatedNode', 'restoreDefaultValues'),
  ...ignored('connectAnimatedNodeToView', 'disconnectAnimatedNodeFromView', 'connectAnimatedNodeToShadowNodeFamily'),
  ...ignored('setAnimatedNodeValue', 'setAnimatedNodeOffset', 'flattenAnimatedNodeOffset', 'extractAnimatedNodeOffset'),
  ...ignored('addAnimatedEventToView', 'removeAnimatedEventFromView'),
  getValue: (tag: number, done: (value: number) => void) => tasks.soon(() => run(() => done(0))),
  startAnimatingNode(
    id: number,
    tag: number,
    { type, frames = [], toValue = 0 }: { type: string; frames?: number[]; toValue?: number },
    done?: (outcome: object) => void,
  ) {
    const milliseconds = type === 'frames' ? frames.length * 16 : 350;
    tasks.after(milliseconds, () => run(() => done?.({ finished: true, value: toValue })));
  },
};

provide({
  PlatformConstants: {
    getConstants: () =>
      isAndroid
        ? { reactNativeVersion, Version: 34, Release: '14', Model: 'Pixel 7', Brand: 'google' }
        : { reactNativeVersion, osVersion: '18.5', systemName: 'iOS', interfaceIdiom: 'phone' },
  },
  DeviceInfo: {
    getConstants: () => ({
      Dimensions: isAndroid
        ? { windowPhysicalPixels: pixels, screenPhysicalPixels: pixels }
        : { window: points, screen: points },
      isEdgeToEdge: true,
    }),
  },
  // An address without "http" tells that the bundle isn't from Metro: pictures and fonts are the app's own resources.
  SourceCode: {
    getConstants: () => ({ scriptURL: isAndroid ? 'assets://index.android.bundle' : 'file:///app/main.jsbundle' }),
  },
  AppState: {
    getConstants: () => ({ initialAppState: 'active' }),
    getCurrentAppState: (done: (state: object) => void) => tasks.soon(() => run(() => done({ app_state: 'active' }))),
  },
  Appearance: { getColorScheme: () => 'light' },
  I18nManager: { getConstants: () => ({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_US' }) },
  StatusBarManager: {
    getConstants: () => ({ HEIGHT: insets.top, DEFAULT_BACKGROUND_COLOR: 0 }),
    ...ignored('setStyle', 'setHidden', 'setColor', 'setTranslucent', 'setNetworkActivityIndicatorVisible'),
  },
  AccessibilityInfo: {
    isReduceMotionEnabled: tellNo,
    isTouchExplorationEnabled: tellNo,
    isAccessibilityServiceEnabled: tellNo,
    ...ignored('announceForAccessibility', 'setAccessibilityFocus'),
  },
  AccessibilityManager: {
    getCurrentReduceMotionState: tellNo,
    getCurrentVoiceOverState: tellNo,
    ...ignored('announceForAccessibility', 'announceForAccessibilityWithOptions', 'setAccessibilityFocus'),
  },
  IntentAndroid: linking,
  LinkingManager: linking,
  ExceptionsManager: {
    reportException({
      message,
      isFatal,
      stack,
    }: {
      message: string;
      isFatal: boolean;
      stack: { methodName: string }[];
    }) {
      const places = stack.slice(0, 5).map(({ methodName }) => methodName);
      device[isFatal ? 'crash' : 'fail'](`${message.split('\n')[0]} (${places.join(' < ')})`);
    },
  },
  ImageLoader: { getSize: later(() => (isAndroid ? { width: 800, height: 600 } : [800, 600])) },
  NativeMicrotasksCxx: { queueMicrotask: (work: () => void) => void Promise.resolve().then(() => run(work)) },
  NativeIdleCallbacksCxx: {
    requestIdleCallback: (work: (deadline: object) => void) =>
      tasks.after(10, () => run(() => work({ didTimeout: false, timeRemaining: () => 40 }))),
    cancelIdleCallback: (id: number) => tasks.cancel(id),
  },
  NativePerformanceCxx: {
    now: tasks.now,
    timeOrigin: () => Date.now() - tasks.now(),
    getSimpleMemoryInfo: () => ({}),
    getSupportedPerformanceEntryTypes: () => [],
  },
  DialogManagerAndroid: { getConstants: () => ({}) },
  SoundManager: ignored('playTouchSound'),
  DeviceEventManager: ignored('invokeDefaultBackPressHandler'),
  KeyboardObserver: {},
  NativeAnimatedModule: animations,
  NativeAnimatedTurboModule: animations,
});
// Without an answer JavaScript takes its own default, the same as the native one for each flag that it asks for.
modules.NativeReactNativeFeatureFlagsCxx = {};

// JavaScript asks whether these are there, and they aren't: other systems' modules, packages that the app doesn't have,
// and Expo's apps for developers.
const foreign = [
  'DeviceClock',
  'ExpoGo',
  'EXDevLauncher',
  'NativeUnimoduleProxy',
  'ExpoObserve',
  'RNEdgeToEdge',
  'FrameRateLogger',
];
const onlyThere = isAndroid
  ? ['KeyboardObserver', 'AccessibilityManager']
  : ['DeviceEventManager', 'SoundManager', 'AccessibilityInfo', 'DialogManagerAndroid'];
for (const name of [...foreign, ...onlyThere]) modules[name] = null;
