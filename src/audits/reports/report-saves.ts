const lastSaves = new Map<string, Promise<unknown>>();
const ignore = () => undefined;

/** Sends one save after the other, so that an older one never lands last. `save` reads the values when its turn comes. */
export function saveInTurn<Result>(firebaseReportID: string, save: () => Promise<Result>): Promise<Result> {
  const turn = settledSaves(firebaseReportID).then(save);
  lastSaves.set(firebaseReportID, turn);
  const forget = () => {
    if (lastSaves.get(firebaseReportID) === turn) lastSaves.delete(firebaseReportID);
  };
  turn.then(forget, forget);
  return turn;
}

/** Resolves when nothing of the report is on its way to the server, whether or not it arrived. */
export async function settledSaves(firebaseReportID: string): Promise<void> {
  await lastSaves.get(firebaseReportID)?.catch(ignore);
}

/** Fails when the work takes longer than `atMost` ms. It goes on all the same. */
export async function within<Result>(atMost: number | undefined, work: Promise<Result>): Promise<Result> {
  if (atMost === undefined) return work;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`No answer within ${atMost} ms`)), atMost);
  });
  return Promise.race([work, tooLate]).finally(() => clearTimeout(timer));
}
