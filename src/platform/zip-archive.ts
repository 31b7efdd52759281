import { type FileHandle } from 'expo-file-system';
import { Inflate, strFromU8 } from 'fflate';

import { DownloadError } from './download-error';
import { pathParts } from './file-path';

export interface ZipEntry {
  /** The folders and the name. */
  path: string[];
  isPacked: boolean;
  /** Where its own head begins. */
  start: number;
  /** In bytes, as it lies in the archive and as it comes out. */
  packedSize: number;
  size: number;
}

const END = { signature: 0x06054b50, length: 22, longestComment: 0xffff };
const ENTRY = { signature: 0x02014b50, length: 46 };
const HEAD = { signature: 0x04034b50, length: 30 };
const STORED = 0;
const PACKED = 8;
const UTF8_NAMES = 1 << 11;
/** Sizes from 4 GB on stand elsewhere. */
const TOO_LARGE = 0xffffffff;

const PIECE = 1 << 20;

const broken = (what: string) => new DownloadError('archive', `Not a usable archive: ${what}`);

/** The numbers of zip files begin with their lowest byte. */
function readAt(archive: FileHandle, offset: number, length: number): DataView {
  archive.offset = offset;
  const { buffer, byteOffset, byteLength } = archive.readBytes(length);
  if (byteLength < length) throw broken('it ends too early');
  return new DataView(buffer, byteOffset, byteLength);
}

/**
 * The files of an archive, by the table at its end: only that is right whatever the files themselves hold. One whose name
 * leads out of the folder spoils the whole archive.
 */
export function readZipEntries(archive: FileHandle): ZipEntry[] {
  const size = archive.size ?? 0;
  const tail = readAt(
    archive,
    Math.max(0, size - END.length - END.longestComment),
    Math.min(size, END.length + END.longestComment),
  );
  let end = tail.byteLength - END.length;
  while (end >= 0 && tail.getUint32(end, true) !== END.signature) end--;
  if (end < 0) throw broken('it has no table');

  const count = tail.getUint16(end + 10, true);
  const table = readAt(archive, tail.getUint32(end + 16, true), tail.getUint32(end + 12, true));
  const entries: ZipEntry[] = [];
  let place = 0;
  for (let index = 0; index < count; index++) {
    if (place + ENTRY.length > table.byteLength || table.getUint32(place, true) !== ENTRY.signature) {
      throw broken('its table is damaged');
    }
    const method = table.getUint16(place + 10, true);
    const nameLength = table.getUint16(place + 28, true);
    const nameBytes = new Uint8Array(table.buffer, table.byteOffset + place + ENTRY.length, nameLength);
    const name = strFromU8(nameBytes, !(table.getUint16(place + 8, true) & UTF8_NAMES));
    const entry = {
      path: partsOf(name),
      isPacked: method === PACKED,
      start: table.getUint32(place + 42, true),
      packedSize: table.getUint32(place + 20, true),
      size: table.getUint32(place + 24, true),
    };
    if (method !== STORED && method !== PACKED) throw broken(`method ${method}`);
    if ([entry.start, entry.packedSize, entry.size].includes(TOO_LARGE)) throw broken('it is too large');
    if (!name.endsWith('/')) entries.push(entry);
    place += ENTRY.length + nameLength + table.getUint16(place + 30, true) + table.getUint16(place + 32, true);
  }
  return entries;
}

function partsOf(name: string): string[] {
  try {
    return pathParts(name.replace(/\/$/, ''));
  } catch (error) {
    throw new DownloadError('archive', 'A name in the archive leads out of it', { cause: error });
  }
}

/** Gives the content of a file piece by piece: a whole video has no room in memory. */
export function unpackZipEntry(archive: FileHandle, entry: ZipEntry, write: (piece: Uint8Array) => void): void {
  const head = readAt(archive, entry.start, HEAD.length);
  if (head.getUint32(0, true) !== HEAD.signature) throw broken('a file is missing');
  let place = entry.start + HEAD.length + head.getUint16(26, true) + head.getUint16(28, true);
  const end = place + entry.packedSize;

  let written = 0;
  const take = (piece: Uint8Array) => {
    written += piece.length;
    if (piece.length > 0) write(piece);
  };
  const inflate = entry.isPacked ? new Inflate(take) : undefined;
  while (place < end) {
    const view = readAt(archive, place, Math.min(PIECE, end - place));
    const piece = new Uint8Array(view.buffer, view.byteOffset, view.byteLength);
    place += piece.length;
    if (inflate) inflate.push(piece, place === end);
    else take(piece);
  }
  if (written !== entry.size) throw broken('a file is damaged');
}
