import { NoAnswerError } from './no-answer-error';

/** The reply may be all that was lost. The server answers a repeated request as it did the first one. */
export async function repeatedOnce<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  try {
    return await send();
  } catch (error) {
    // After a long silence, nobody should wait as long again.
    const isCutOff = error instanceof NoAnswerError && error.problem === 'NETWORK_ERROR';
    if (!isCutOff) throw error;
    return send();
  }
}
