import { files } from '@/platform/files';
import { isWebPage, NoAnswerError } from '@/services/api/no-answer-error';
import { persevere } from '@/services/api/persevere';
import { ServerError } from '@/services/api/server-error';

import { STALL_TIME } from './send-files';
import { type SendableFile } from './upload-attachment';

export const CHUNK_SIZE = 5_242_880;

/** Pieces on their way in the whole app. More would share one bar of signal, and fill the memory. */
const AT_A_TIME = 4;

let underWay = 0;
const waiting: (() => void)[] = [];

async function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  // Who is woken has the place of the one before.
  if (underWay === AT_A_TIME) await new Promise<void>((resolve) => waiting.push(resolve));
  else underWay += 1;
  try {
    return await work();
  } finally {
    const next = waiting.shift();
    if (next) next();
    else underWay -= 1;
  }
}

interface Piece {
  address: string;
  headers: Record<string, string>;
  content: Blob | Uint8Array<ArrayBuffer>;
  cancelled: AbortSignal;
  onSent: (bytes: number) => void;
}

/** Gives the status. Only this kind of request tells whether anything moves. */
function putPiece({ address, headers, content, cancelled, onSent }: Piece): Promise<number> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const giveUp = () => request.abort();
    let stall = setTimeout(giveUp, STALL_TIME);
    const end = (finish: () => void) => () => {
      clearTimeout(stall);
      cancelled.removeEventListener('abort', giveUp);
      finish();
    };
    const fail = end(() => reject(new NoAnswerError('NETWORK_ERROR')));
    request.open('PUT', address);
    Object.entries(headers).forEach(([name, value]) => request.setRequestHeader(name, value));
    request.upload.onprogress = ({ loaded }) => {
      clearTimeout(stall);
      stall = setTimeout(giveUp, STALL_TIME);
      onSent(loaded);
    };
    request.onload = end(() => {
      // Firefox calls it loaded when the answer to a PUT is lost.
      if (!request.status) return reject(new NoAnswerError('NETWORK_ERROR'));
      const isForeign = request.status < 400 && isWebPage(request.responseText);
      if (isForeign) reject(new NoAnswerError('CONNECTION_ERROR'));
      else resolve(request.status);
    });
    request.onerror = fail;
    request.onabort = fail;
    request.ontimeout = fail;
    cancelled.addEventListener('abort', giveUp);
    request.send(content);
  });
}

export interface FileInPieces extends SendableFile {
  /** What a browser has in hand is read from here, not from the path. */
  content?: Blob;
}

interface Options {
  cancelled: AbortSignal;
  /** From 0 to 100, whole. */
  onProgress: (percentage: number) => void;
}

/**
 * Sends a file to an address that takes it in pieces, in any order: it answers 308 until the last missing one is there. A piece
 * that is lost goes again. Throws unless all have arrived.
 */
export async function sendInPieces(
  address: string,
  { path, type, size, content: picked }: FileInPieces,
  { cancelled, onProgress }: Options,
): Promise<void> {
  // A refused piece ends the others.
  const call = new AbortController();
  const end = () => call.abort();
  cancelled.addEventListener('abort', end);
  if (cancelled.aborted) end();

  const sent = new Map<number, number>();
  const countSent = (start: number, bytes: number) => {
    sent.set(start, bytes);
    const arrived = [...sent.values()].reduce((sum, each) => sum + each, 0);
    onProgress(size > 0 ? Math.floor((arrived / size) * 100) : 100);
  };
  let isWhole = false;

  const sendPiece = async (start: number) => {
    if (call.signal.aborted) throw new NoAnswerError('CANCEL_ERROR');
    const length = Math.min(CHUNK_SIZE, size - start);
    const content = picked?.slice(start, start + length) ?? (await files.part(path, start, length));
    const headers = {
      'Content-Type': type,
      'Content-Range': length > 0 ? `bytes ${start}-${start + length - 1}/${size}` : 'bytes */0',
    };
    const send = async () => {
      const status = await putPiece({
        address,
        headers,
        content,
        cancelled: call.signal,
        onSent: (bytes) => countSent(start, Math.min(bytes, length)),
      });
      if (status === 408 || status === 429 || status >= 500) throw new ServerError(status, undefined);
      return status;
    };
    const status = await persevere(send, call.signal);
    if (status !== 308 && (status < 200 || status > 299)) throw new ServerError(status, undefined);
    isWhole ||= status !== 308;
    countSent(start, length);
  };

  // An empty file has a piece, too: only its answer says that the file has arrived.
  const count = Math.max(1, Math.ceil(size / CHUNK_SIZE));
  const starts = Array.from({ length: count }, (_, index) => index * CHUNK_SIZE);
  try {
    await Promise.all(starts.map((start) => inTurn(() => sendPiece(start))));
    if (!isWhole) throw new ServerError(308, undefined);
  } finally {
    end();
    cancelled.removeEventListener('abort', end);
  }
}
