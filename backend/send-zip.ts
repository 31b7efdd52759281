import { Readable } from 'node:stream';

import { Zip, ZipPassThrough } from 'fflate';
import { type Context } from 'hono';

import { type BackendEnv } from './backend';

export interface ZippedFile {
  /** The folders that it gets in the archive, and its name. */
  path: string[];
  /** Gives the key of its content in `backend.files`. */
  find: () => Promise<string | undefined>;
}

/** A name of somebody else's must neither open a folder nor leave one. */
const asName = (text: string) => text.replace(/[\\/\p{Cc}]/gu, '-').replace(/^\.+$/, '-') || '-';

/** "1.jpg", then "1 (2).jpg": many programs keep only one of two equal names. */
function freeName(path: string[], taken: Set<string>): string {
  const name = path.map(asName).join('/');
  let free = name;
  for (let count = 2; taken.has(free); count++) free = name.replace(/(\.[^./]*)?$/, ` (${count})$1`);
  taken.add(free);
  return free;
}

async function* makeZip({ files }: BackendEnv['Variables']['backend'], zipped: ZippedFile[]) {
  const ready: Uint8Array[] = [];
  const archive = new Zip((error, piece) => {
    if (error) throw error;
    ready.push(piece);
  });
  const taken = new Set<string>();
  for (const { path, find } of zipped) {
    const key = await find();
    if (!key) continue;
    const entry = new ZipPassThrough(freeName(path, taken));
    archive.add(entry);
    for await (const piece of files.read(key)) {
      entry.push(piece as Buffer);
      yield* ready.splice(0);
    }
    entry.push(new Uint8Array(), true);
  }
  archive.end();
  yield* ready.splice(0);
}

/** Sends the files as they are in a zip archive, while it is made: nothing of it is kept. */
export function sendZip(c: Context<BackendEnv>, files: ZippedFile[]) {
  const content = Readable.toWeb(Readable.from(makeZip(c.var.backend, files)));
  return c.body(content as ReadableStream, 200, { 'Content-Type': 'application/zip', 'Cache-Control': 'no-store' });
}
