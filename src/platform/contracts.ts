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
