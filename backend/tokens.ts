import { randomUUID } from 'node:crypto';

import { sign, verify } from 'hono/jwt';

/**
 * What a token is good for. One kind never passes for another. Access and gallery tokens stand for a session, a file token
 * for the path of a stored file, a report token for a report, a repository token for entries of the file repository, an upload
 * token for a file that comes in pieces, the others for a person.
 */
type TokenUse = 'access' | 'file' | 'report' | 'gallery' | 'repository' | 'upload' | 'firebase' | 'firebase-refresh';

export interface TokenClaims {
  /** What the token stands for. */
  subject: string;
  /** Seconds since 1970; absent for a token that doesn't end. */
  exp?: number;
}

export class Tokens {
  constructor(
    private readonly secret: string,
    private readonly now: () => Date,
  ) {}

  /** A token that holds for `seconds`, or without an end. No two are alike. */
  issue(use: TokenUse, subject: string, seconds?: number): Promise<string> {
    const iat = Math.floor(this.now().getTime() / 1000);
    // The Firebase client takes the time of sign-in from `auth_time`.
    const claims = {
      use,
      sub: subject,
      jti: randomUUID(),
      iat,
      auth_time: iat,
      ...(seconds && { exp: iat + seconds }),
    };
    return sign(claims, this.secret, 'HS256');
  }

  /** Nothing for a token that is forged, made for another use or, unless `evenExpired`, out of date. */
  async read(use: TokenUse, token: string, { evenExpired = false } = {}): Promise<TokenClaims | undefined> {
    // The library compares times with the machine's clock; this back end has its own.
    const options = { alg: 'HS256', exp: false, iat: false, nbf: false } as const;
    const claims = await verify(token, this.secret, options).catch(() => undefined);
    if (claims?.use !== use || typeof claims.sub !== 'string') return undefined;
    if (!evenExpired && claims.exp !== undefined && claims.exp * 1000 <= this.now().getTime()) return undefined;
    return { subject: claims.sub, exp: claims.exp };
  }
}
