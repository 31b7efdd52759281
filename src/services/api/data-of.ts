import { failureText, isWorthReading, type ServerEnvelope } from './envelope';
import { type ApiResponse } from './http-client';
import { isWithoutAnswer, NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';
import { ServerError } from './server-error';

/** The request took too long, or there were too many of them: nothing is wrong with this one. */
const passingStatuses = [408, 429];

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
  if (isForeignPage(data)) throw new NoAnswerError('CONNECTION_ERROR');
  if (!ok) {
    const words = isWorthReading(reason) ? reason : otherwise;
    const isExplained = !words.endsWith(problem);
    // Some screens know a refusal by its text, also by one that tells people nothing.
    throw new RefusalError(isExplained ? words : (reason ?? words), isExplained, status);
  }
  return data || {};
}

/** The payload of what the server sent. Throws as `bodyOf` does. */
export const dataOf = <Data>(reply: ApiResponse<Data>, otherwise?: string): Data | undefined =>
  bodyOf(reply, otherwise).data;
