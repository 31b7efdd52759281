import { Readable } from 'node:stream';

import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import { type BackendEnv } from './backend';

interface SentFile {
  /** The key of its content in `backend.files`. */
  key: string;
  type: string;
}

/** Answers with an uploaded file, or with the asked part of it: browsers play videos only from servers that do so. */
export async function sendFile(c: Context<BackendEnv>, { key, type }: SentFile, caching = 'private, max-age=3600') {
  const { files } = c.var.backend;
  const size = await files.size(key);
  if (size === undefined) throw new HTTPException(404);
  c.header('Content-Type', type);
  c.header('Cache-Control', caching);
  c.header('Accept-Ranges', 'bytes');
  protectPages(c, type);

  const range = readRange(c.req.header('range'), size);
  const { start, end } = range ?? { start: 0, end: size - 1 };
  if (range && start > end) {
    c.header('Content-Range', `bytes */${size}`);
    return c.body(null, 416);
  }
  if (range) c.header('Content-Range', `bytes ${start}-${end}/${size}`);
  c.header('Content-Length', String(end - start + 1));
  if (size === 0 || c.req.method === 'HEAD') return c.body(null);
  return c.body(Readable.toWeb(files.read(key, { start, end })) as ReadableStream, range ? 206 : 200);
}

/** A page that somebody uploaded must not run beside the app, which has the same origin in a preview. */
export function protectPages(c: Context, type: string): void {
  c.header('X-Content-Type-Options', 'nosniff');
  // Browsers show no PDF in a sandbox, and run nothing in one anyway.
  if (type === 'application/pdf') return;
  // A video that is opened by its address loads itself once more, from where it is. No type is trusted for that: whoever
  // uploads a file chooses it, and "video/mp4, text/html" is a page.
  c.header('Content-Security-Policy', "sandbox allow-same-origin; default-src 'none'; media-src 'self'");
}

/** Nothing for the whole file, which is also the answer to several ranges at once. */
function readRange(header: string | undefined, size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!first && !last) return undefined;
  if (!first) return { start: Math.max(size - Number(last), 0), end: size - 1 };
  return { start: Number(first), end: Math.min(last ? Number(last) : Infinity, size - 1) };
}
