/** So many files are on their way at the same time. A browser opens no more than six connections, and answers need one. */
const AT_A_TIME = 4;

/** For how long the client goes on trying after a failure. What is on its way then may still arrive. */
export const RETRY_TIME = 30_000;

/** A connection that is dead without saying so. On the slowest lines that people still use, something moves sooner. */
export const STALL_TIME = 60_000;

export interface FailedFile<Item> {
  file: Item;
  /** There is no such file any more. Others may get through next time. */
  isGone: boolean;
}

export class GoneFileError extends Error {
  override readonly message = 'A file is gone';
}

interface Sending<Item, Result> {
  /** Gives nothing when the file is gone. */
  send: (file: Item) => Promise<Result | undefined>;
  /** Called when a file has arrived. */
  onProgress?: (arrived: number, total: number) => void;
  /** For the error report. Not called for those that nobody tried to send, since the line is dead. */
  onFailure?: (file: Item, error: unknown) => void;
}

export interface SentFiles<Item, Result> {
  arrived: Map<Item, Result>;
  /** In the order in which they were given. */
  failed: FailedFile<Item>[];
}

/** Sends files of any kind, each by the same operation. A failed one stops no other. */
export async function sendFiles<Item extends object, Result>(
  files: Item[],
  { send, onProgress, onFailure }: Sending<Item, Result>,
): Promise<SentFiles<Item, Result>> {
  const arrived = new Map<Item, Result>();
  const gone = new Set<Item>();
  let isCutOff = false;

  const rest = files.values();
  const sendOneByOne = async () => {
    for (const file of rest) {
      if (isCutOff) return;
      const [arrivedBefore, startedAt] = [arrived.size, Date.now()];
      try {
        const result = await send(file);
        if (result === undefined) {
          gone.add(file);
          onFailure?.(file, new GoneFileError());
          continue;
        }
        arrived.set(file, result);
        onProgress?.(arrived.size, files.length);
      } catch (error) {
        onFailure?.(file, error);
        // Nothing got through for that long: nobody should wait as long for each of the others.
        isCutOff ||= arrived.size === arrivedBefore && Date.now() - startedAt >= RETRY_TIME;
      }
    }
  };
  await Promise.all(Array.from({ length: AT_A_TIME }, sendOneByOne));

  const failed = files.filter((file) => !arrived.has(file)).map((file) => ({ file, isGone: gone.has(file) }));
  return { arrived, failed };
}
