import { withoutNulls } from '@/domain/without-nulls';

import { failureText, isWorthReading, type ServerEnvelope } from './envelope';
import { type ApiResponse } from './http-client';
import { isWithoutAnswer, NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';
import { ServerError } from './server-error';

/** A whole reply may be a refusal, which would then pass for an answer. */
export type WithoutReply<Data> =
  Extract<Data, ApiResponse> extends never ? unknown : 'Take the data out of the reply, with dataOf';

/** The request took too long, or there were too many of them: nothing is wrong with this one. */
const passingStatuses = [408, 429];

const TOO_LARGE = 413;

/** The page of a network that wants a sign-in, or of a proxy: the request never reached the back end. */
const isForeignPage = (body: unknown) => typeof body === 'string' && body !== '';

/**
 * What the server sent, whole: few replies come without the usual envelope. Anything but an answer throws, and its class
 * says what to think of it: a `RefusalError` is final, a `ServerError` and a `NoAnswerError` may pass.
 *
 * `otherwise` is the message of a refusal without a reason. People read it, unless it ends with the failure's code.
 */
export function bodyOf<Data>(reply: ApiResponse<Data>, otherwise = String(reply.problem)): ServerEnvelope<Data> {
  const { ok, problem, status = 0, data } = reply;
  const reason = failureText(data);
  if (!ok && isWithoutAnswer(reply)) throw new NoAnswerError(problem);
  if (!ok && (status < 400 || status > 499 || passingStatuses.includes(status))) throw new ServerError(status, reason);
  // The back end fills each reply but a 204: what comes empty has lost its way, too.
  const isEmptied = status === 200 && (data as unknown) === '';
  // Whoever says that a body is too large has judged this one, in whatever words.
  if ((isForeignPage(data) && status !== TOO_LARGE) || isEmptied) throw new NoAnswerError('CONNECTION_ERROR');
  if (!ok) {
    const words = isWorthReading(reason) ? reason : otherwise;
    const isExplained = !words.endsWith(problem);
    // Some screens know a refusal by its text, also by one that tells people nothing.
    throw new RefusalError(isExplained ? words : (reason ?? words), isExplained, status);
  }
  return data || {};
}

/** The payload of what the server sent, without members that are `null`. Throws as `bodyOf` does. */
export const dataOf = <Data>(reply: ApiResponse<Data>, otherwise?: string): Data | undefined =>
  withoutNulls(bodyOf(reply, otherwise).data) ?? undefined;
