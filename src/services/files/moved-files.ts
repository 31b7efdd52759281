/** Where files went since the app was started: whoever works with one may still hold its old path. */
const moves = new Map<string, string>();

/** To be called by whoever moves a file that others know. With the same path twice the file counts as not moved. */
export const rememberMove = (from: string, to: string): void => void moves.set(from, to);

export const hasMoves = (): boolean => moves.size > 0;

/** What reads, copies or deletes a file here finds it by itself. Only records that are stored or sent need this one. */
export const getPresentPath = (path: string): string => moves.get(path) ?? path;
