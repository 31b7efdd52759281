import * as Sentry from '@sentry/react-native';
import { type TurboModule, TurboModuleRegistry } from 'react-native';

import type * as reportingLibrary from './reporting-sdk.web';

/** What the app uses of the library. A browser loads nothing else of it. */
export type ReportingLibrary = typeof reportingLibrary;

/** Of these, only the latest wait for a client that may never come. */
export type WaitingRecord = 'error' | 'trail';

/** The client of the error-reporting service. */
export interface ReportingClient {
  /** Sees crashes of native code from now on, where there is any. */
  watchNativeCode(settings: { dsn: string; environment: string }): void;
  loaded(): ReportingLibrary | undefined;
  /** Runs the action at once, or, in the order of the calls, as soon as the client is loaded. An error has it loaded. */
  use(action: (client: ReportingLibrary) => void, record?: WaitingRecord): void;
}

interface NativeClient extends TurboModule {
  initNativeSdk(settings: object): Promise<boolean>;
}

interface Engine {
  HermesInternal?: {
    enablePromiseRejectionTracker?(settings: {
      allRejections: boolean;
      onUnhandled: (id: number, error: unknown) => void;
    }): void;
  };
}

/** The client is a seventh of what a start would run. So it comes after the first screen, or with the first error. */
const LOAD_AFTER = 10_000;

let client: ReportingLibrary | undefined;
const waiting: ((client: ReportingLibrary) => void)[] = [];
const handleByDefault = ErrorUtils.getGlobalHandler();

function load() {
  if (!client) {
    client = Sentry;
    // The client puts its own handler before the one that it finds.
    ErrorUtils.setGlobalHandler(handleByDefault);
    waiting.splice(0).forEach((action) => action(Sentry));
  }
  return client;
}

// These two stand in for the client's own until it is there.
ErrorUtils.setGlobalHandler((error, isFatal) => {
  load();
  ErrorUtils.getGlobalHandler()(error, isFatal);
});
(globalThis as Engine).HermesInternal?.enablePromiseRejectionTracker?.({
  allRejections: true,
  onUnhandled: (_, error) =>
    load().captureException(error, { mechanism: { type: 'onunhandledrejection', handled: true } }),
});
setTimeout(load, LOAD_AFTER);

export const reportingClient: ReportingClient = {
  watchNativeCode(settings) {
    // Without the last, an iPhone measures no frames.
    const options = { ...settings, enableAutoPerformanceTracing: true };
    void TurboModuleRegistry.get<NativeClient>('RNSentry')?.initNativeSdk(options);
  },
  loaded: () => client,
  use(action, record) {
    if (client) {
      action(client);
    } else {
      waiting.push(action);
      if (record === 'error') load();
    }
  },
};
