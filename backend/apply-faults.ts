import { type Socket } from 'node:net';
import { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';

import { HTTPException } from 'hono/http-exception';
import { type ContentfulStatusCode } from 'hono/utils/http-status';

import { type BackendHandler } from './backend';

/**
 * A browser quietly repeats a request whose connection breaks off if that connection served it before. So while breaks
 * are ordered, every request gets a connection of its own, and a broken one fails as it does without a network.
 */
export const avoidRepeats: BackendHandler = async (c, next) => {
  await next();
  if (c.var.backend.faults.willDrop) c.header('Connection', 'close');
};

export const applyFaults: BackendHandler = async (c, next) => {
  const fault = c.req.path.startsWith('/_dev/') ? undefined : c.var.backend.faults.next(c.req.method, c.req.path);
  if (!fault) return next();

  if (fault.delayMs) await wait(fault.delayMs);
  if (fault.drop === 'middle') {
    await next();
    c.res = new Response(c.res.body && breakOff(c.res.body, c.env.incoming.socket), c.res);
    return;
  }
  if (fault.drop === 'reply') await next();
  if (fault.drop) {
    c.env.incoming.socket.destroy();
    return c.body(null);
  }
  if (fault.status) throw new HTTPException(fault.status as ContentfulStatusCode, { message: fault.message });
  return next();
};

/** Lets the first piece through. */
async function* firstPiece(content: ReadableStream<Uint8Array>, socket: Socket) {
  const reader = content.getReader();
  yield (await reader.read()).value;
  await wait(200);
  socket.destroy();
  await reader.cancel();
}

const breakOff = (content: ReadableStream<Uint8Array>, socket: Socket) =>
  Readable.toWeb(Readable.from(firstPiece(content, socket))) as ReadableStream;
