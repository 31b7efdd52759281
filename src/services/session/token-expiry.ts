const HOUR = 3600;

/**
 * When a token ends, from the lifetime that the server gives: a number of seconds, or an instant in seconds or
 * milliseconds since 1970. Without a lifetime it counts as an hour.
 */
export function getTokenExpirationAt(expiresIn: number | string | null | undefined, now = Date.now()): Date {
  const value = Number.parseInt(String(expiresIn ?? ''), 10) || HOUR;
  if (value > 2_000_000_000) return new Date(value);
  if (value > 1_000_000_000 && value < 2_000_000_000) return new Date(value * 1000);
  return new Date(now + value * 1000);
}
