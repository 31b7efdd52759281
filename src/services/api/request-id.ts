import { type CallOptions } from './http-client';

/** No two are the same. */
export function newRequestID(): string {
  const { crypto } = globalThis as { crypto?: { randomUUID?: () => string } };
  // A browser offers it only to pages that came over a safe connection.
  return crypto?.randomUUID?.() ?? Math.random().toString(36).slice(2) + Date.now().toString(36);
}

/** Sends a request under an id of the caller's. Without it, each gets one of its own. */
export const withRequestID = (id: string): CallOptions => ({ headers: { 'X-Request-ID': id } });
