import { type CallOptions } from './http-client';
import { NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';
import { newRequestID, withRequestID } from './request-id';

/**
 * The reply may be all that was lost. The server answers a repeated request as it did the first one: by itself, or because
 * both are sent with the options that `send` gets, under one id.
 */
export async function repeatedOnce<Reply>(send: (sameRequest: CallOptions) => Promise<Reply>): Promise<Reply> {
  const sameRequest = withRequestID(newRequestID());
  try {
    return await send(sameRequest);
  } catch (error) {
    // After a long silence, nobody should wait as long again.
    const isCutOff = error instanceof NoAnswerError && error.problem === 'NETWORK_ERROR';
    if (!isCutOff) throw error;
    return send(sameRequest).catch((failure: unknown) => {
      if (failure instanceof RefusalError) failure.isOfSecondTry = true;
      throw failure;
    });
  }
}
