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

/** What servers and the proxies before them say when they say nothing: the names of statuses. */
const statusNames = new RegExp(
  '^(bad request|unauthorized|forbidden|not found|request time-?out|conflict|gone|payload too large|too many requests|' +
    'unprocessable entity|internal server error|bad gateway|service unavailable|gateway time-?out)$',
  'i',
);

/** Whether a reason tells people anything. */
export const isWorthReading = (reason: string | undefined): reason is string =>
  reason !== undefined && !statusNames.test(reason);
