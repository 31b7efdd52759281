import { isWorthReading } from './envelope';

/** The server answered that it can't do its work now (5xx). It has nothing against the request or the session. */
export class ServerError extends Error {
  /** Whether the message is the server's own reason, for people to read. */
  readonly isExplained: boolean;

  constructor(status: number | null | undefined, reason: string | undefined) {
    super(reason ?? `Server error: ${status}`);
    this.isExplained = isWorthReading(reason);
  }
}
