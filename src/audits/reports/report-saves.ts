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
