import { type WithoutReply } from './data-of';
import { type CallOptions } from './http-client';
import { HeldRequestError, NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';
import { newRequestID, withRequestID } from './request-id';

type Send<Result> = (sameRequest: CallOptions) => Promise<Result>;

/** After a long silence, nobody should wait as long again. */
const isCutOff = (error: unknown) => error instanceof NoAnswerError && error.problem === 'NETWORK_ERROR';

/**
 * Sends a change that does no harm when it is made twice. When the connection is cut off, a second try follows, under the
 * same id. Without an answer it may have arrived: it is no failure where `isMade` reads from the server that it did. Then
 * there is no result. `isRepeated` says that an earlier call got no answer. A `RefusalError` that is thrown is final.
 */
export function confirmed<Result>(send: Send<Result> & WithoutReply<Result>): Promise<Result>;
export function confirmed<Result>(
  send: Send<Result> & WithoutReply<Result>,
  isMade: () => Promise<boolean>,
  isRepeated?: boolean,
): Promise<Result | undefined>;
export async function confirmed<Result>(send: Send<Result>, isMade = async () => false, isRepeated = false) {
  const sameRequest = withRequestID(newRequestID());
  /** Why nobody can tell, in place of an answer. */
  const look = () => isMade().catch((reason: unknown) => reason);
  try {
    return await send(sameRequest);
  } catch (error) {
    const isRefused = error instanceof RefusalError;
    if (isRefused && !isRepeated) throw error;
    // Without a network, whatever follows would be held back as long again.
    if (error instanceof HeldRequestError) throw error;
    const found = await look();
    if (found === true) return undefined;
    // While nobody can tell, the earlier call may be why this one was refused.
    if (isRefused && found !== false && !(found instanceof RefusalError)) throw found;
    if (!isCutOff(error) || found instanceof HeldRequestError) throw error;
    try {
      return await send(sameRequest);
    } catch (failure) {
      const foundNow = failure instanceof HeldRequestError ? failure : await look();
      if (foundNow === true) return undefined;
      // In the same way, it may be the first try.
      throw foundNow === false ? failure : error;
    }
  }
}
