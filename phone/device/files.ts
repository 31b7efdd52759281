import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

import { type Platform } from '../../scripts/phone-build';

interface Choice {
  overwrite?: boolean;
  intermediates?: boolean;
  idempotent?: boolean;
}

/**
 * The phone's files by their `file://` addresses, with the refusals of expo-file-system's native side. `shared` is the folder
 * that an Android phone shows to all apps.
 */
export function createFiles(platform: Platform, shared: string) {
  function pathOf(uri: string) {
    // Java reads no such address (JavaFile.kt).
    if (platform === 'android' && /[[\]|]/.test(uri)) throw new Error(`Illegal character in path: ${uri}`);
    return fileURLToPath(uri)
      .replace(/(.)\/$/, '$1')
      .replace(/^\/sdcard(?=\/|$)/, shared);
  }
  const find = (uri: string) => fs.statSync(pathOf(uri), { throwIfNoEntry: false });

  /** The place that a file or folder gets by being copied or moved: inside `to`, if that is a folder. */
  function findDestination(from: string, to: string, toFolder: boolean, { overwrite }: Choice) {
    const place = toFolder && find(to) ? path.join(pathOf(to), path.basename(pathOf(from))) : pathOf(to);
    if (!fs.existsSync(path.dirname(place))) throw new Error('The destination folder does not exist');
    if (fs.existsSync(place)) {
      if (!overwrite) throw new Error('The destination already exists');
      fs.rmSync(place, { recursive: true });
    }
    return place;
  }

  return {
    isFile: (uri: string) => find(uri)?.isFile() ?? false,
    isFolder: (uri: string) => find(uri)?.isDirectory() ?? false,
    size: (uri: string) => find(uri)?.size ?? null,
    read: (uri: string) => fs.readFileSync(pathOf(uri)),
    readAt: (uri: string, offset: number, length: number) =>
      fs.readFileSync(pathOf(uri)).subarray(offset, offset + length),
    write: (uri: string, content: string | Uint8Array, { append }: { append?: boolean }) =>
      fs.writeFileSync(pathOf(uri), content, { flag: append ? 'a' : 'w' }),

    writeAt(uri: string, offset: number, content: Uint8Array) {
      const file = fs.openSync(pathOf(uri), 'r+');
      fs.writeSync(file, content, 0, content.length, offset);
      fs.closeSync(file);
    },
    list: (uri: string) =>
      fs.readdirSync(pathOf(uri), { withFileTypes: true }).map((entry) => {
        const isDirectory = entry.isDirectory();
        const { href } = pathToFileURL(path.join(fileURLToPath(uri), entry.name));
        return { isDirectory, uri: isDirectory ? `${href}/` : href };
      }),

    createFile(uri: string, { intermediates, overwrite }: Choice) {
      if (find(uri) && !overwrite) throw new Error('The file already exists');
      if (intermediates) fs.mkdirSync(path.dirname(pathOf(uri)), { recursive: true });
      fs.writeFileSync(pathOf(uri), '');
    },
    createFolder(uri: string, { intermediates, idempotent }: Choice) {
      if (find(uri) && !idempotent) throw new Error('The folder already exists');
      if (!find(uri)) fs.mkdirSync(pathOf(uri), { recursive: !!intermediates });
    },
    remove(uri: string) {
      if (!find(uri)) throw new Error(`${uri} does not exist`);
      fs.rmSync(pathOf(uri), { recursive: true });
    },
    copy: (from: string, to: string, toFolder: boolean, choice: Choice) =>
      fs.cpSync(pathOf(from), findDestination(from, to, toFolder, choice), { recursive: true }),
    /** Gives the new address. */
    move(from: string, to: string, toFolder: boolean, choice: Choice) {
      const place = findDestination(from, to, toFolder, choice);
      fs.renameSync(pathOf(from), place);
      return pathToFileURL(place).href;
    },
  };
}

export type Files = ReturnType<typeof createFiles>;
