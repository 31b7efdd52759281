import { setTimeout as wait } from 'node:timers/promises';

import { HTTPException } from 'hono/http-exception';
import { type ContentfulStatusCode } from 'hono/utils/http-status';
import { z } from 'zod';

import { type BackendHandler } from '#backend';

export const faultSchema = z
  .strictObject({
    /** "*" for any. */
    method: z.string().toUpperCase(),
    /** Without the query; "*" stands for any text in it. */
    path: z.string().startsWith('/'),
    /** After so many requests it is over; without it, it stays until a reset or `DELETE /_dev/faults`. */
    times: z.int().positive().optional(),
    /** 3 spares two matching requests and hits the third, and so on. */
    every: z.int().positive().default(1),
    status: z.int().min(400).max(599).optional(),
    message: z.string().optional(),
    delayMs: z.int().positive().optional(),
    /** Breaks off the connection: true before the request is handled, "reply" after it, so that only the reply is lost. */
    drop: z.union([z.boolean(), z.literal('reply')]).optional(),
  })
  .refine(({ status, delayMs, drop }) => status || delayMs || drop, 'status, delayMs or drop is needed');

export type Fault = z.infer<typeof faultSchema>;

/** Troubles that were ordered through `POST /_dev/faults`. */
export class Faults {
  private armed: { fault: Fault; pattern: RegExp; seen: number; hits: number }[] = [];

  /** Set by the server: ends the connections that wait for their next request. */
  closeIdleConnections: () => void = () => undefined;

  add(fault: Fault): void {
    if (fault.drop) this.closeIdleConnections();
    const parts = fault.path.split('*').map((part) => part.replace(/[\\^$.+?()[\]{}|]/g, '\\$&'));
    this.armed.push({ fault, pattern: new RegExp(`^${parts.join('.*')}$`), seen: 0, hits: 0 });
  }

  /** Gives how many were still to strike. */
  clear(): number {
    return this.armed.splice(0).length;
  }

  get willDrop(): boolean {
    return this.armed.some(({ fault }) => fault.drop);
  }

  /** The fault that hits this request, if any. */
  next(method: string, path: string): Fault | undefined {
    const hit = this.armed.find((entry) => {
      const { fault, pattern } = entry;
      if ((fault.method !== '*' && fault.method !== method) || !pattern.test(path)) return false;
      entry.seen += 1;
      return entry.seen % fault.every === 0;
    });
    if (!hit) return undefined;
    hit.hits += 1;
    if (hit.hits === hit.fault.times) this.armed = this.armed.filter((entry) => entry !== hit);
    return hit.fault;
  }
}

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
  if (fault.drop === 'reply') await next();
  if (fault.drop) {
    c.env.incoming.socket.destroy();
    return c.body(null);
  }
  if (fault.status) throw new HTTPException(fault.status as ContentfulStatusCode, { message: fault.message });
  return next();
};
