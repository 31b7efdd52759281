/** The body of every reply of the back end. */
export interface ServerEnvelope<Data = unknown> {
  /** The payload of a success. */
  data?: Data;
  /** The reason of a failure. */
  message?: string;
  error?: string | { message?: string };
}

/** The reason that a failed reply gives, if any. A body from elsewhere, a proxy's page for instance, gives none. */
export function failureText(body: unknown): string | undefined {
  const { message, error } = (body ?? {}) as { message?: unknown; error?: unknown };
  const inner = typeof error === 'string' ? error : (error as { message?: unknown } | null | undefined)?.message;
  return [message, inner].find((text): text is string => typeof text === 'string' && text !== '');
}
