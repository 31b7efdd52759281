import { getJSONText } from '@/domain/json-text';

/**
 * When a request is given up: somebody waits for it, and on a bad line it may hang for ever. A large body takes its time
 * where the network is slow. `least`, in milliseconds, is what the server and its reply may need.
 */
export const patience = (body: object, least: number) => ({ timeout: least + getJSONText(body).length / 5 });

/** Fails when the work takes longer than `milliseconds`, if they are given. It goes on all the same. */
export async function within<Result>(
  milliseconds: number | undefined,
  work: Promise<Result>,
  message = `No answer within ${milliseconds} ms`,
): Promise<Result> {
  if (milliseconds === undefined) return work;
  let timer;
  const timeout = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error(message)), milliseconds);
  });
  try {
    return await Promise.race([work, timeout]);
  } finally {
    clearTimeout(timer);
  }
}
