import { type Translations } from '@/i18n/locales';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { failureReason } from '@/services/query/mutation-failure';
import { DeviceRegistrationError } from '@/services/session/auth-api';
import { AuthError, AuthErrorCode, translateAuthError } from '@/services/session/auth-error';

type Failure = Error & { code?: string };

const isWithoutAnswer = ({ cause, code }: Failure) =>
  cause instanceof NoAnswerError || code === 'auth/network-request-failed';

/** "SERVER_ERROR" or "Firebase: Error (auth/internal-error)." say nothing to people. */
const isTechnical = (error: Failure) => error instanceof DeviceRegistrationError || error.code?.startsWith('auth/');

/** The session was closed meanwhile. Whoever did that has told the person. */
export const isCancelledLogin = (error: Error) =>
  [error, error.cause].some((each) => each instanceof NoAnswerError && each.problem === 'CANCEL_ERROR');

/** Why a step of the login failed, as the person reads it. */
export function loginFailureText(error: Failure, LL: Translations): { title: string; message?: string } {
  const texts = LL.auth.login.error;
  if (isWithoutAnswer(error)) {
    return { title: texts.failedLogin(), message: LL.errors.checkInternetConnection() };
  }
  // A server that is too busy hasn't judged what was entered.
  const isUnjudged = error.cause instanceof ServerError && error.code === AuthErrorCode.Unknown;
  if (isUnjudged || isTechnical(error)) return { title: texts.failedLogin(), message: texts.tryAgainLater() };
  if (error instanceof AuthError) return { title: translateAuthError(error.code, LL) };
  return { title: failureReason(error)! };
}
