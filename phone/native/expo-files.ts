/*
 * Gives the app file and folder objects whose contents live in the device's files. An object holds
 * little more than its address, kept in a WeakMap, and each getter asks the device anew, so two
 * objects with the same address see the same file. The work is done by synchronous methods inside
 * attempt, and most promise versions wrap these with later. Downloads go through the device's
 * network and end as a file written at the target's address.
 */
import { device } from './device';
import { toBase64, toBytes, toText } from './engine';
import { provideExpo, SharedObject, SharedRef } from './expo';
import { attempt, later, own, toError } from './native-code';
import { isAndroid } from './react-native';

/** expo-file-system (FileSystemFile and FileSystemDirectory, in Kotlin and Swift). */
const { files, folders, network } = device;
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
    // The device is told whether the target is a folder, since its address alone does not settle
    // whether to copy into it or onto it.
    attempt(() => files.copy(this.uri, to.uri, to instanceof FileSystemDirectory, choice));
  }
  moveSync(to: FileSystemPath, choice: Choice = {}) {
    const address = attempt(() => files.move(this.uri, to.uri, to instanceof FileSystemDirectory, choice));
    // The object follows what it stands for: after a move its uri names the new place. After a
    // copy it still names the source.
    addresses.set(this, address);
  }
  copy = later((to: FileSystemPath, choice?: Choice) => {
    // Normally this is copySync. If a function waits in device.moments.copying, only the first
    // 1000 bytes are written, the function is called and the promise never settles, so code that
    // awaits the copy gets no further.
    const end = device.moments.copying;
    if (!end) return this.copySync(to, choice);
    // Half of it is there, and nobody hears of the rest.
    files.write(to.uri, files.readAt(this.uri, 0, 1000), {});
    end();
    return new Promise<void>(() => {});
  });
  move = later((to: FileSystemPath, choice?: Choice) => this.moveSync(to, choice));
}

class FileSystemFile extends FileSystemPath {
  get uri() {
    // A file's address never ends in a slash, even if it was made with one.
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
  get contentUri() {
    return this.uri.replace('file://', 'content://files');
  }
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
  listAsRecords() {
    return own(attempt(() => files.list(this.uri)));
  }
  createFile(name: string) {
    // Encoding keeps the name a single part of the path: "a/b" becomes "a%2Fb" and makes no
    // folder.
    const uri = this.uri + encodeURIComponent(name);
    // Appends nothing, instead of writing an empty text over a file that may be there already.
    attempt(() => files.write(uri, '', { append: true }));
    return new FileSystemFile(uri);
  }
  createDirectory(name: string) {
    const uri = this.uri + encodeURIComponent(name);
    attempt(() => files.createFolder(uri, { idempotent: true }));
    return new FileSystemDirectory(uri);
  }
}

class FileSystemFileHandle extends SharedRef {
  #uri: string;
  offset = 0;
  constructor({ uri }: FileSystemFile) {
    super();
    // The address is taken once, at opening. If the file object is moved later, the handle still
    // uses the old address.
    this.#uri = uri;
  }
  get size() {
    return files.size(this.#uri);
  }
  readBytes(length: number) {
    const bytes = toBytes(attempt(() => files.readAt(this.#uri, this.offset, length)));
    // Moves on by what was read, not by what was asked for. If 1000 bytes are wanted and 300 come,
    // the offset grows by 300. Reading and writing share this one offset.
    this.offset += bytes.length;
    return bytes;
  }
  writeBytes(bytes: Uint8Array) {
    attempt(() => files.writeAt(this.#uri, this.offset, toBytes(bytes)));
    this.offset += bytes.length;
  }
  close() {}
}

/** FileSystemDownloadTask, in Kotlin and Swift. */
class FileSystemDownloadTask extends SharedObject {
  #id = 0;
  #cancel = () => {};
  start(url: string, to: FileSystemFile, { headers = {} }: { headers?: Record<string, string> }) {
    // The promise is settled by the network's answer, by its failure or, except on Android, by
    // cancel. Whichever comes first counts, as a settled promise ignores the rest.
    return new Promise<string>((resolve, reject) => {
      const fail = (reason: string) =>
        reject(toError(`Unable to download a file: ${reason}`, 'ERR_UNABLE_TO_DOWNLOAD'));
      // Android says nothing of it while the content comes.
      if (!isAndroid) this.#cancel = () => reject(toError('Download was cancelled', 'ERR_DOWNLOAD_CANCELLED'));
      this.#id = network.send(
        { method: 'GET', url, headers: { ...headers } },
        {
          answer: ({ status, body }) => {
            // Any status outside 200 to 299 ends here, before the write, so an error page never
            // lands in the target file.
            if (status < 200 || status > 299)
              return fail(isAndroid ? `HTTP ${status}` : `server returned HTTP ${status}`);
            files.write(to.uri, body, {});
            // The whole body arrives at once, so there is a single progress event, with both
            // numbers equal. It is sent before the promise resolves.
            this.emit('progress', own({ bytesWritten: body.length, totalBytes: body.length }));
            resolve(to.uri);
          },
          failure: fail,
        },
      );
    });
  }
  cancel() {
    network.stop(this.#id);
    // Does nothing before start and on Android, where the empty function stays in place.
    this.#cancel();
  }
}

provideExpo({
  FileSystem: {
    FileSystemFile,
    FileSystemDirectory,
    FileSystemFileHandle,
    FileSystemDownloadTask,
    FileSystemUploadTask: SharedObject,
    FileSystemWatcher: SharedObject,
    documentDirectory: folders.documents,
    cacheDirectory: folders.cache,
    bundleDirectory: isAndroid ? 'asset://' : 'file:///app/',
    totalDiskSpace: 128e9,
    availableDiskSpace: 64e9,
    // For an address with nothing behind it both values are false.
    info: (uri: string) => ({ exists: files.isFile(uri) || files.isFolder(uri), isDirectory: files.isFolder(uri) }),
  },
});
