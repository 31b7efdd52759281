import { type ReactNode, type Ref } from 'react';
import { type StyleProp, type View, type ViewStyle } from 'react-native';

/** What a phone's file and its browser twin both offer. Each twin is typed by its contract. */

export interface KeyValueStore {
  /** Whether this start found a store that can't be read, and began a new one. The broken file stays on the phone. */
  isLost: boolean;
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
  /** Resolves when all that was written so far is stored, or has failed. */
  settled(): Promise<void>;
}

/** In a browser, one tab at a time works with the app. */
export interface TabTurn {
  /** Is done before another tab takes over and reads what is stored. What was added last comes first. */
  beforeEnd(finish: () => Promise<unknown>): void;
  /** Resolves while it is this tab's turn, and never after that. */
  confirm(): Promise<void>;
}

/** Paths are relative to the app's documents, with "/" between folders: a full address changes with app updates. */
export interface Files {
  /** An address that images, players and uploads can read. */
  uri(path: string): string;
  /** Like all that writes here: what the path held before stays until all of the new content is stored. */
  write(path: string, content: string | Uint8Array): Promise<void>;
  readText(path: string): Promise<string>;
  readBytes(path: string, offset?: number, length?: number): Promise<Uint8Array>;
  /** Some of the content, as a request sends it. A browser doesn't read it before. */
  part(path: string, offset: number, length: number): Promise<Blob | Uint8Array<ArrayBuffer>>;
  /** The content for as long as `read` runs: whoever sends many files holds only those that are on their way. */
  lend<Result>(path: string, read: (content: Blob) => Promise<Result>): Promise<Result>;
  /** The file as a form takes it, under a name of its own. */
  formPart(path: string, file: { name: string; type: string }): Promise<Blob>;
  /** Takes over a file that a camera, picker or download left at a temporary address. */
  adopt(uri: string, path: string): Promise<void>;
  /** Frees the room that such a file takes. */
  discard(uri: string): void;
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** Removes a file, or a folder with all it holds. Nothing happens when there is none. */
  remove(path: string): Promise<void>;
  exists(path: string): Promise<boolean>;
  /** In bytes. */
  size(path: string): Promise<number>;
  /** When the content was written, in milliseconds since 1970. */
  changedAt(path: string): Promise<number>;
  /** Names of what a folder holds, or the documents themselves for "". Empty when there is no such folder. */
  list(path: string): Promise<string[]>;
  /** After a file couldn't be stored: what else than missing room may be the reason, which phones don't have. */
  findObstacle(): Promise<'privateWindow' | 'oldBrowser' | undefined>;
}

/**
 * Asks a browser to leave alone what the app has stored, also when the device runs short of room. A phone does so by itself.
 */
export type KeepStorage = () => void;

/** Resolves when the app can start without a network; fails when that couldn't be brought about now. */
export type KeepAppFiles = () => Promise<void>;

/** The app's own new version, as far as it comes without a store. */
export interface AppUpdate {
  /** A store brings the others. A browser has none. */
  hasStore: boolean;
  /** The version that runs, if it came without the store. */
  installedVersion: string | null;
  isAvailable(): Promise<boolean>;
  /** Brings the new version, which runs after `restart`. */
  fetch(): Promise<void>;
  restart(): Promise<void>;
}

/** Brings what the screen at this path is drawn with. Nothing when it is there, as it always is on phones. */
export type FetchScreen = (path: string) => Promise<unknown> | undefined;

/**
 * The browser's Back button calls `close` and leaves the screen as it is, until the operation is called that this gives. What
 * came last is closed first. Phones have no such button.
 */
export type CloseFirst = (close: () => void) => () => void;

/**
 * The value as it was last drawn, nothing before that. What is drawn from it comes after the rest, and so holds up nobody who
 * waits for that.
 */
export type UseDrawnValue = <Value>(value: Value) => Value | undefined;

/**
 * What comes out of something that a person enters, as it changes. What they pressed or typed is drawn first: nobody waits
 * for this. `follow` stays the same function until it follows something else.
 */
export type UseOutcome = <Value>(follow: (notify: () => void) => () => void, read: () => Value) => Value;

/** In a browser, what isn't shown yet is drawn already, so that showing it takes no time. */
export type Prepared = (props: { isShown: boolean; children: ReactNode }) => ReactNode;

/** How something stands: moved down by so many points, and how large and how opaque beside its usual look. */
export interface Pose {
  y?: number;
  scale?: number;
  opacity?: number;
}

/** The pose at each moment from 0 to 1, where it begins anew. At 0 it also rests. */
export type Motion = (moment: number) => Pose;

/**
 * Moves for its looks, again and again, as long as its screen is in front. It rests for whoever has asked the device for less
 * motion. The motion stays the one that it began with.
 */
export interface MovingProps {
  motion: Motion;
  /** For one turn. */
  milliseconds: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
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
  locale: string;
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

/** Which of the chat service's customers the app belongs to. */
export interface SupportChatAccount {
  appId: string;
  appKey: string;
}

export interface SupportChatUser {
  firstName: string;
  lastName: string;
  email: string;
  phone: string;
}

/** Calls take effect in the order in which they were made. */
export interface SupportChat {
  /** Comes before all other calls. Any number of times. */
  start(account: SupportChatAccount): Promise<void>;
  /** Shows the conversations of this person. */
  open(user: SupportChatUser): Promise<void>;
  /** Takes the person and their conversations from this phone. */
  forgetUser(): Promise<void>;
}

/** Addresses in what follows are temporary: `files.adopt` keeps what lies there. They end in the file's extension. */
export interface Pictures {
  /**
   * Fits a picture into a box, in pixels, and keeps its shape. A smaller one grows, though no more than
   * `mostGrowth` times. Gives a JPEG. Fails with a `PickError` when the picture can't be read.
   */
  resize(uri: string, box: { width: number; height: number }, mostGrowth?: number): Promise<string>;
  /** What a view shows, as a JPEG of that height in pixels. A browser leaves out all but `Photo`, drawings and texts. */
  capture(view: View, height: number): Promise<string>;
  /** Puts a picture or video among the person's own, if they allow it. A browser has no such place. */
  saveToGallery(uri: string): Promise<void>;
}

export interface PickedFile {
  uri: string;
  /** As the person knows it. */
  name: string;
  isImage: boolean;
  /** The MIME type, where the phone knows it. */
  type?: string;
  /** In bytes, where the phone knows it. */
  size?: number;
  /** In a browser, the file itself: it can be read as long as the page is open. */
  content?: Blob;
}

/** Nothing is picked when the person cancels. A phone fails with a `PickError`. */
export interface FilePickers {
  /** From the phone's pictures and videos, in the order of the choice. The limit is at least 1. */
  pickMedia(options: { kinds: ('images' | 'videos')[]; limit: number }): Promise<PickedFile[]>;
  pickDocuments(options: { isMultiple: boolean }): Promise<PickedFile[]>;
}

export interface CameraPermission {
  isGranted: boolean;
  /** Otherwise only the phone's settings can change it. */
  canAskAgain: boolean;
}

export interface CameraPermissions {
  /** Without asking the person. */
  get(device: 'camera' | 'microphone'): Promise<CameraPermission>;
  ask(device: 'camera' | 'microphone'): Promise<CameraPermission>;
}

export interface CameraProps {
  ref: Ref<CameraHandle>;
  mode: 'photo' | 'video';
  side: 'front' | 'back';
  flash: 'on' | 'off';
  /** From 0 to 1. */
  zoom: number;
  /** Told when pictures can be taken, and whether this camera can zoom. */
  onReady(canZoom: boolean): void;
  onFailure(error: unknown): void;
}

export interface CameraHandle {
  takePhoto(): Promise<CapturedPhoto>;
  /** Resolves after `stop` or that many seconds, or sooner: the video never has more bytes than the limit, if there is one. */
  record(limits: { seconds: number; bytes?: number }): Promise<string>;
  stop(): void;
}

export interface CapturedPhoto {
  uri: string;
  width: number;
  height: number;
}

export interface PhotoProps {
  uri: string;
  /** Must have the shape of the picture. */
  width: number;
  height: number;
  /** Told when all of it is on the screen, and can be captured. */
  onLoad(): void;
  onLoadFailed(): void;
}

/** One of hundreds of small pictures. It fills its parent, which cuts off what is too much. */
export interface ThumbnailProps {
  uri: string;
  /** The same for all addresses of a picture: one that comes back through another is still found on the phone. */
  cacheKey?: string;
  /** "contain" shows all of it. */
  fit?: 'cover' | 'contain';
  onLoad?: () => void;
  onLoadFailed?: () => void;
}

/** A picture of a video, as far as the device can make one. It fills its parent. */
export interface VideoFrameProps {
  uri: string;
  onLoad(): void;
  onLoadFailed(): void;
}

export interface WebPageProps {
  /** The address of a page that belongs to somebody else. */
  address: string;
  title: string;
}

/** Puts a text on the clipboard. Fails when the device refuses. */
export type CopyText = (text: string) => Promise<void>;

export interface FetchRequest {
  address: string;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  /** In bytes. The total is missing while the server doesn't tell it. */
  onProgress?(received: number, total: number | undefined): void;
}

export interface DownloadRequest extends FetchRequest {
  /** With its extension. */
  name: string;
  /** A zip file. Phones unpack it, a browser saves it as it is. */
  isArchive?: boolean;
}

export interface Downloads {
  /**
   * Fetches a file and puts it where the person finds it: on Android in the folder "Tavelo" of the downloads, on iPhones in
   * the app's folder in "Files". What is there keeps its place: a new file of the same name gets a number. Fails with a
   * `DownloadError`, and leaves nothing behind then.
   */
  save(request: DownloadRequest): Promise<void>;
}

export interface ForeignFile extends FetchRequest {
  /** With its extension. */
  name: string;
  /** The MIME type. */
  type?: string;
}

/**
 * Fetches a file that another app is to show, and gives the operation that hands it over: on Android to the app that shows
 * such files, otherwise to the one that the person chooses. A browser has a tab for it. Fails with a `DownloadError` when
 * the file doesn't come, and that operation when nothing takes it. It ends when the person is back, or sooner.
 */
export type FetchForOtherApp = (file: ForeignFile) => Promise<() => Promise<void>>;

/** Lets a screen reader say something that changed elsewhere than where the person is. */
export type Announce = (text: string) => void;

/** Brings scripts that the person may need next, as soon as nothing else is to be done. A phone has them all. */
export type FetchAhead = (load: () => Promise<unknown>) => void;
