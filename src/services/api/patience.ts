import { getJSONText } from '@/domain/json-text';

/**
 * When a request is given up: somebody waits for it, and on a bad line it may hang for ever. A large body takes its time
 * where the network is slow. `least`, in milliseconds, is what the server and its reply may need.
 */
export const patience = (body: object, least: number) => ({ timeout: least + getJSONText(body).length / 5 });

/** What a busy phone may need to notice that a time is over. */
const LATE_MS = 5_000;

/**
 * Calls `onEnd` when so many milliseconds are over, and gives what cancels that. On a phone that slept meanwhile they begin
 * anew: nothing could come in. Only the clock tells of a sleep, since the engine's own time stands still in it on some
 * phones. When somebody sets the clock, the wait gets longer by one more at most.
 */
export function afterWaiting(milliseconds: number, onEnd: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const begin = () => {
    const end = Date.now() + milliseconds;
    timer = setTimeout(() => (Date.now() > end + LATE_MS ? begin() : onEnd()), milliseconds);
  };
  begin();
  return () => clearTimeout(timer);
}

/** Fails when the work takes longer than `milliseconds`, if they are given. It goes on all the same. */
export async function within<Result>(
  milliseconds: number | undefined,
  work: Promise<Result>,
  message = `No answer within ${milliseconds} ms`,
): Promise<Result> {
  if (milliseconds === undefined) return work;
  let cancel = () => {};
  const timeout = new Promise<never>((_resolve, reject) => {
    cancel = afterWaiting(milliseconds, () => reject(new Error(message)));
  });
  try {
    return await Promise.race([work, timeout]);
  } finally {
    cancel();
  }
}
