import { z } from 'zod';

export const faultSchema = z
  .strictObject({
    /** "*" for any. "LISTEN" is a client of the live database that asks for the messages under the path. */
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
    /**
     * Breaks off the connection: true before the request is handled, "reply" after it, so that only the reply is lost,
     * "middle" when a part of the reply is there. For "/.ws", the open connections of the live database break at once, too.
     */
    drop: z.union([z.boolean(), z.enum(['reply', 'middle'])]).optional(),
  })
  .refine(({ status, delayMs, drop }) => status || delayMs || drop, 'status, delayMs or drop is needed');

export type Fault = z.infer<typeof faultSchema>;

/** Troubles that were ordered through `POST /_dev/faults`. */
export class Faults {
  private armed: { fault: Fault; pattern: RegExp; seen: number; hits: number }[] = [];

  /** Set by the server: ends the connections that wait for their next request. */
  closeIdleConnections: () => void = () => undefined;
  /** Ends those of the live database. */
  closeLines: () => void = () => undefined;

  add(fault: Fault): void {
    if (fault.drop) this.closeIdleConnections();
    const parts = fault.path.split('*').map((part) => part.replace(/[\\^$.+?()[\]{}|]/g, '\\$&'));
    const pattern = new RegExp(`^${parts.join('.*')}$`);
    if (fault.drop && pattern.test('/.ws')) this.closeLines();
    this.armed.push({ fault, pattern, seen: 0, hits: 0 });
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
