/** What a phone's file and its browser twin both offer. Each twin is typed by its contract. */

export interface KeyValueStore {
  getString(key: string): string | undefined;
  getNumber(key: string): number | undefined;
  getBoolean(key: string): boolean | undefined;
  /** Visible to every later read at once. Throws when the store refuses at once; `settled` tells what comes later. */
  set(key: string, value: string | number | boolean): void;
  remove(key: string): void;
  clear(): void;
  keys(): string[];
  /** Resolves when the last write of the key is stored, rejects when it failed. */
  settled(key: string): Promise<void>;
  /** Told of every write that failed after `set` had returned. Gives the operation that ends the subscription. */
  onWriteFailure(listener: (error: unknown) => void): () => void;
}

export interface SecureStore {
  get(key: string): string | null;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** Paths are relative to the app's documents, with "/" between folders: a full address changes with app updates. */
export interface Files {
  /** An address that images, players and uploads can read. */
  uri(path: string): string;
  /** Like all that writes here: what the path held before stays until all of the new content is stored. */
  write(path: string, content: string | Uint8Array): Promise<void>;
  readText(path: string): Promise<string>;
  readBytes(path: string, offset?: number, length?: number): Promise<Uint8Array>;
  /** Takes over a file that a camera, picker or download left at a temporary address. */
  adopt(uri: string, path: string): Promise<void>;
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** Removes a file, or a folder with all it holds. Nothing happens when there is none. */
  remove(path: string): Promise<void>;
  exists(path: string): Promise<boolean>;
  /** In bytes. */
  size(path: string): Promise<number>;
  /** Names of what a folder holds; empty when there is no such folder. */
  list(path: string): Promise<string[]>;
}

export type Fix = {
  latitude: number;
  longitude: number;
  /** Milliseconds since 1970. */
  timestamp: number;
  /** Known on some phones only. */
  mocked?: boolean;
};

export type FixAccuracy = 'low' | 'high';

export interface DeviceLocation {
  /** Whether the app may read the position, without asking the person. */
  getPermission(): Promise<boolean>;
  askPermission(): Promise<boolean>;
  currentFix(options: { accuracy: FixAccuracy }): Promise<Fix>;
  /**
   * Distance in metres and interval in milliseconds: a phone reports no closer and no sooner than that, a browser
   * whenever it notices a change. Gives the operation that ends the watch.
   */
  watchFixes(
    options: { accuracy: FixAccuracy; distance: number; interval: number },
    onFix: (fix: Fix) => void,
    onError: (error: unknown) => void,
  ): Promise<() => void>;
}

/** Sizes are in bytes. */
export interface DeviceDetails {
  apiLevel: number | null;
  brand: string | null;
  modelName: string | null;
  osName: string | null;
  osVersion: string | null;
  /** Empty without a mobile carrier. */
  carrier: string;
  hasNotch: boolean;
  totalMemory: number;
  totalStorage: number;
  freeStorage: number;
  /** Stays the same as long as the app stays installed. */
  uuid: string;
}

export type ReadDeviceDetails = () => Promise<DeviceDetails>;

/** What the back end sends with every push message. */
export interface NotificationData {
  /** The kind of message, like "issue". */
  type: string;
  /** What it is about: an issue's id, or the name of an action. */
  key: string;
  value: string;
}

/** Messages may come from elsewhere too: anything can be missing. */
export interface PushMessage {
  data?: Partial<NotificationData>;
}

type PushListener = (message: PushMessage) => void;

/** Operations that take a listener give the one that ends the subscription. */
export interface PushMessages {
  /**
   * Gets the phone ready to show messages; the person may be asked. Gives the phone's own push token, nothing when they
   * refuse.
   */
  registerForPushNotificationsAsync(): Promise<string | undefined>;
  /** The token under which the back end reaches this device. A browser has none. */
  getToken(): Promise<string | undefined>;
  onTokenRefresh(listener: (token: string) => void): () => void;
  /** Told of messages that arrive while the app is in front. */
  onMessage(listener: PushListener): () => void;
  /** The one handler for all other messages. Set before any screen: a message also starts an app that was closed. */
  setBackgroundMessageHandler(handler: (message: PushMessage) => Promise<void>): void;
  /** Told of a message that the person tapped while the app was in the background. */
  onNotificationOpenedApp(listener: PushListener): () => void;
  /** The message whose tap started the app. */
  getInitialNotification(): Promise<PushMessage | null>;
  /**
   * Lets a browser receive messages, over a connection to the development back end, until the returned operation is
   * called. Does nothing on phones: the push service reaches them.
   */
  connect(address: string, getAccessToken: () => string | null): () => void;
}
