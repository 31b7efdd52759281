import { type Translations } from '@/i18n/locales';

/** Why a login failed. The values are also the keys of their texts. */
export const AuthErrorCode = {
  UserNotFound: 'user-not-found',
  WrongPassword: 'wrong-password',
  TooManyRequest: 'too-many-request',
  Unknown: 'unknown',
} as const;
export type AuthErrorCode = (typeof AuthErrorCode)[keyof typeof AuthErrorCode];

/** A refused login. `raw` is the server's own text. */
export class AuthError extends Error {
  override readonly name = 'AuthError';

  constructor(
    readonly code: AuthErrorCode,
    readonly raw: string,
    options?: ErrorOptions,
  ) {
    super(code, options);
  }
}

export function translateAuthError(code: string, LL: Translations): string {
  const known = Object.values(AuthErrorCode).find((each) => each === code);
  return LL.auth.login.error[known ?? AuthErrorCode.Unknown]();
}

/** The first row that has a part in the message decides. */
const codesByMessage: [code: AuthErrorCode, parts: string[]][] = [
  [AuthErrorCode.UserNotFound, ['user not found', 'user does not exist']],
  [AuthErrorCode.WrongPassword, ['wrong password', 'invalid password']],
  [AuthErrorCode.TooManyRequest, ['too many', 'rate limit']],
];

/** The server tells its refusals apart only by their English texts. */
export function mapBackendMessage(message: string): AuthErrorCode {
  const text = message.toLowerCase();
  const row = codesByMessage.find(([, parts]) => parts.some((part) => text.includes(part)));
  return row ? row[0] : AuthErrorCode.Unknown;
}
