import { type Files } from './contracts';
import { pathParts } from './file-path';
import { writeInWorker } from './write-in-worker.web';

/** public/files-sw.js answers addresses below this one with the stored files. */
const ADDRESS = '/_files/';

/**
 * Lets the page read stored files by address, and open without a network. Without it the files are still there, but
 * pictures stay empty.
 */
export async function serveFiles(): Promise<void> {
  await navigator.serviceWorker?.register('/files-sw.js');
}

async function folderOf(path: string, create = false) {
  const parts = pathParts(path);
  const name = parts.pop()!;
  let folder = await navigator.storage.getDirectory();
  for (const part of parts) {
    folder = await folder.getDirectoryHandle(part, { create });
  }
  return { folder, name };
}

async function fileAt(path: string) {
  const { folder, name } = await folderOf(path);
  return (await folder.getFileHandle(name)).getFile();
}

/** The result, or the fallback when there is no such file or folder. */
async function unlessMissing<Value>(action: () => Promise<Value>, fallback: Value): Promise<Value> {
  try {
    return await action();
  } catch (error) {
    if (error instanceof DOMException && ['NotFoundError', 'TypeMismatchError'].includes(error.name)) {
      return fallback;
    }
    throw error;
  }
}

/** Whether a worker, too, has failed last, and for another reason than missing room. */
let isTooOld = false;

async function write(path: string, content: FileSystemWriteChunkType) {
  const { folder, name } = await folderOf(path, true);
  if (!('createWritable' in FileSystemFileHandle.prototype)) {
    try {
      await writeInWorker(folder, name, new Blob([content as BlobPart]));
      isTooOld = false;
    } catch (error) {
      isTooOld = (error as DOMException).name !== 'QuotaExceededError';
      throw error;
    }
    return;
  }
  const file = await folder.getFileHandle(name, { create: true });
  try {
    const stream = await file.createWritable();
    await stream.write(content);
    await stream.close();
  } catch (error) {
    // A full disk must not leave an empty file that looks like a stored one.
    if ((await file.getFile()).size === 0) {
      await folder.removeEntry(name);
    }
    throw error;
  }
}

const remove = (path: string) =>
  unlessMissing(async () => {
    const { folder, name } = await folderOf(path);
    await folder.removeEntry(name, { recursive: true });
  }, undefined);

const copy = async (from: string, to: string) => write(to, await fileAt(from));

export const files: Files = {
  async findObstacle() {
    if (!('getDirectory' in navigator.storage)) return 'oldBrowser';
    // A private window of Safari has no files.
    const root = await navigator.storage.getDirectory().catch(() => undefined);
    if (!root) return 'privateWindow';
    return isTooOld ? 'oldBrowser' : undefined;
  },
  uri: (path) => ADDRESS + pathParts(path).map(encodeURIComponent).join('/'),
  write: (path, content) => write(path, content as FileSystemWriteChunkType),
  readText: async (path) => (await fileAt(path)).text(),
  async readBytes(path, offset = 0, length) {
    const file = await fileAt(path);
    const end = length === undefined ? file.size : offset + length;
    return new Uint8Array(await file.slice(offset, end).arrayBuffer());
  },
  part: async (path, offset, length) => (await fileAt(path)).slice(offset, offset + length),
  lend: async (path, read) => read(await fileAt(path)),
  formPart: async (path, { name, type }) => new File([await fileAt(path)], name, { type }),
  async adopt(uri, path) {
    const response = await fetch(uri);
    if (!response.ok) {
      throw new Error(`The file could not be read (${response.status})`);
    }
    await write(path, await response.blob());
  },
  discard: (uri) => URL.revokeObjectURL(uri.replace(/#.*/, '')),
  copy,
  async move(from, to) {
    if (from !== to) {
      await copy(from, to);
      await remove(from);
    }
  },
  remove,
  exists: (path) => unlessMissing(async () => Boolean(await fileAt(path)), false),
  size: async (path) => (await fileAt(path)).size,
  changedAt: async (path) => (await fileAt(path)).lastModified,
  list: (path) =>
    unlessMissing(async () => {
      // The folder of anything that it holds.
      const { folder } = await folderOf(path ? `${path}/any` : 'any');
      const names: string[] = [];
      for await (const entry of folder.keys()) {
        names.push(entry);
      }
      return names;
    }, []),
};
