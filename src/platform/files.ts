import { Directory, File, Paths } from 'expo-file-system';

import { getAppFolder } from './app-folder';
import { type Files } from './contracts';
import { pathParts } from './file-path';

const root = getAppFolder('files');
const at = (path: string) => new File(root, ...pathParts(path));
const folderAt = (path: string) => new Directory(root, ...pathParts(path));

function existing(path: string) {
  const file = at(path);
  if (!file.exists) {
    throw new Error(`No such file: ${path}`);
  }
  return file;
}

/** A place to write to: the file may be missing, its folder is not. */
function target(path: string) {
  const file = at(path);
  file.parentDirectory.create({ intermediates: true, idempotent: true });
  return file;
}

/** What a file takes the place of lies here meanwhile, under the same path. */
const previous = getAppFolder('replaced');

/** The phone itself deletes what stands in the way before it moves a file. Should the app end in between, neither is there. */
function moveTo(path: string, source: File) {
  const present = at(path);
  const kept = new File(previous, ...pathParts(path));
  if (present.exists) {
    kept.parentDirectory.create({ intermediates: true, idempotent: true });
    present.moveSync(kept, { overwrite: true });
  }
  try {
    source.moveSync(target(path));
  } catch (error) {
    if (kept.exists) kept.moveSync(at(path));
    throw error;
  }
  if (kept.exists) kept.delete();
}

/** Puts back what lost its place when the app ended. */
function bringBack(folder: string[] = []) {
  for (const entry of new Directory(previous, ...folder).list()) {
    const path = [...folder, entry.name];
    if (entry instanceof Directory) bringBack(path);
    else if (!new File(root, ...path).exists) entry.moveSync(target(path.join('/')));
  }
}
if (previous.exists) {
  bringBack();
  previous.delete();
}

let partCount = 0;

/** The content is gathered beside the documents, so that a full phone leaves no half file under the path. */
async function replace(path: string, make: (part: File) => Promise<void> | void) {
  const part = new File(Paths.cache, `part-${++partCount}`);
  try {
    await make(part);
    moveTo(path, part);
  } catch (error) {
    if (part.exists) {
      part.delete();
    }
    throw error;
  }
}

/** A full Android phone keeps as many bytes as have room, and says nothing. */
function fill(part: File, content: string | Uint8Array) {
  part.write(content);
  if (typeof content !== 'string' && part.size !== content.length) throw new Error('No space left on device');
}

const copyTo = (path: string, source: File) => replace(path, (part) => source.copy(part, { overwrite: true }));

/** Only a request gives the kind of content that another request can send. */
function readContent(uri: string) {
  return new Promise<Blob & { close?(): void }>((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.responseType = 'blob';
    request.onload = () => resolve(request.response);
    request.onerror = () => reject(new Error('The file could not be read'));
    request.open('GET', uri);
    request.send();
  });
}

export const files: Files = {
  uri: (path) => at(path).uri,
  write: (path, content) => replace(path, (part) => fill(part, content)),
  readText: (path) => at(path).text(),
  async readBytes(path, offset = 0, length) {
    if (offset === 0 && length === undefined) {
      return at(path).bytes();
    }
    const handle = at(path).open();
    try {
      handle.offset = offset;
      return handle.readBytes(length ?? (handle.size ?? 0) - offset);
    } finally {
      handle.close();
    }
  },
  part(path, offset, length) {
    return this.readBytes(path, offset, length) as Promise<Uint8Array<ArrayBuffer>>;
  },
  async lend(path, read) {
    const content = await readContent(existing(path).uri);
    try {
      return await read(content);
    } finally {
      content.close?.();
    }
  },
  // The phone's requests read it by its address.
  formPart: async (path, { name, type }) => ({ uri: existing(path).uri, name, type }) as unknown as Blob,
  adopt: (uri, path) => copyTo(path, new File(uri)),
  discard(uri) {
    const file = new File(uri);
    if (file.exists) file.delete();
  },
  copy: (from, to) => copyTo(to, at(from)),
  async move(from, to) {
    const source = existing(from);
    if (from !== to) moveTo(to, source);
  },
  async remove(path) {
    const [file, folder] = [at(path), folderAt(path)];
    if (file.exists) {
      file.delete();
    } else if (folder.exists) {
      folder.delete();
    }
  },
  exists: async (path) => at(path).exists,
  size: async (path) => existing(path).size,
  changedAt: async (path) => existing(path).modificationTime ?? Date.now(),
  async list(path) {
    const folder = path ? folderAt(path) : root;
    return folder.exists ? folder.list().map(({ name }) => name) : [];
  },
  findObstacle: async () => undefined,
};
