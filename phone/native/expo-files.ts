import { device } from './device';
import { toBase64, toBytes, toText } from './engine';
import { provideExpo, SharedObject, SharedRef } from './expo';
import { attempt, later } from './native-code';
import { isAndroid } from './react-native';

/** expo-file-system (FileSystemFile and FileSystemDirectory, in Kotlin and Swift). */
const { files, folders } = device;
/** Of an object of native code JavaScript sees only what its getters give. */
const addresses = new WeakMap<object, string>();

type Choice = { overwrite?: boolean; intermediates?: boolean; idempotent?: boolean };

abstract class FileSystemPath extends SharedObject {
  abstract uri: string;
  constructor(uri: string) {
    super();
    addresses.set(this, uri);
  }
  validatePath() {}
  delete() {
    attempt(() => files.remove(this.uri));
  }
  copySync(to: FileSystemPath, choice: Choice = {}) {
    attempt(() => files.copy(this.uri, to.uri, to instanceof FileSystemDirectory, choice));
  }
  moveSync(to: FileSystemPath, choice: Choice = {}) {
    const address = attempt(() => files.move(this.uri, to.uri, to instanceof FileSystemDirectory, choice));
    addresses.set(this, address);
  }
  copy = later((to: FileSystemPath, choice?: Choice) => this.copySync(to, choice));
  move = later((to: FileSystemPath, choice?: Choice) => this.moveSync(to, choice));
}

class FileSystemFile extends FileSystemPath {
  get uri() {
    return addresses.get(this)?.replace(/\/$/, '') ?? '';
  }
  get exists() {
    return files.isFile(this.uri);
  }
  get size() {
    return files.size(this.uri);
  }
  create(choice: Choice = {}) {
    attempt(() => files.createFile(this.uri, choice));
  }
  write(content: string | Uint8Array, choice: { append?: boolean } = {}) {
    attempt(() => files.write(this.uri, typeof content === 'string' ? content : toBytes(content), choice));
  }
  bytesSync() {
    return attempt(() => toBytes(files.read(this.uri)));
  }
  textSync() {
    return toText(this.bytesSync());
  }
  bytes = later(() => this.bytesSync());
  text = later(() => this.textSync());
  base64 = later(() => toBase64(this.bytesSync()));
  open() {
    return new FileSystemFileHandle(this);
  }
}

class FileSystemDirectory extends FileSystemPath {
  get uri() {
    return addresses.get(this)?.replace(/\/?$/, '/') ?? '';
  }
  get exists() {
    return files.isFolder(this.uri);
  }
  create(choice: Choice = {}) {
    attempt(() => files.createFolder(this.uri, choice));
  }
}

class FileSystemFileHandle extends SharedRef {
  #bytes: Uint8Array;
  offset = 0;
  constructor(file: FileSystemFile) {
    super();
    this.#bytes = file.bytesSync();
  }
  get size() {
    return this.#bytes.length;
  }
  readBytes(length: number) {
    const bytes = this.#bytes.slice(this.offset, this.offset + length);
    this.offset += bytes.length;
    return bytes;
  }
  close() {}
}

provideExpo({
  FileSystem: {
    FileSystemFile,
    FileSystemDirectory,
    FileSystemFileHandle,
    FileSystemDownloadTask: SharedObject,
    FileSystemUploadTask: SharedObject,
    FileSystemWatcher: SharedObject,
    documentDirectory: folders.documents,
    cacheDirectory: folders.cache,
    bundleDirectory: isAndroid ? 'asset://' : 'file:///app/',
    totalDiskSpace: 128e9,
    availableDiskSpace: 64e9,
    info: (uri: string) => ({ exists: files.isFile(uri) || files.isFolder(uri), isDirectory: files.isFolder(uri) }),
  },
});
