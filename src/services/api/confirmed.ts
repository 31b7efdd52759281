import { isFinal } from './refusal-error';

/**
 * Waits for a change that does no harm when it is made twice. Without an answer it may have arrived: it is no failure where
 * `isMade` reads from the server that it did. Then there is no result. A first refusal is final; `isRepeated` says that an
 * earlier call got no answer.
 */
export async function confirmed<Result>(
  change: Promise<Result>,
  isMade: () => Promise<boolean>,
  isRepeated = false,
): Promise<Result | undefined> {
  try {
    return await change;
  } catch (error) {
    if (isFinal(error) && !isRepeated) throw error;
    if (await isMade().catch(() => false)) return undefined;
    throw error;
  }
}
