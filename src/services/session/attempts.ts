import { useSyncExternalStore } from 'react';

import { dayjs } from '@/domain/dates';
import { RefusalError } from '@/services/api/refusal-error';
import { newRequestID } from '@/services/api/request-id';

import { openUnsentWork } from './open-unsent-work';

/** A change that does harm when it is made twice, from before it is sent until its outcome is known. */
export interface Attempt<Content> {
  /** Travels with the request (`withRequestID`). Not every back end knows such ids. */
  id: string;
  content: Content;
  /** An ISO date. */
  begunAt: string;
}

/** They outlive a restart, as the drafts do from which they were sent. */
const attempts = openUnsentWork<Attempt<unknown>>('attempts');

export interface OnlyOnce<Content, Result> {
  /** There is one change at a time under each name: that of the draft, where there is one. */
  name: string;
  /** All that the person has entered for it. What isn't the same any more is another change, with an id of its own. */
  content: Content;
  send: (attempt: Attempt<Content>) => Promise<Result>;
  /** Reads from the server what `send` would have given, or nothing if it isn't there. Throws if nobody can tell. */
  find: (attempt: Attempt<Content>) => Promise<Result | undefined>;
}

export interface Outcome<Result> {
  result: Result;
  /** An earlier content had arrived, and its reply got lost. What was changed since is not sent yet. */
  isEarlier: boolean;
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Makes a change, unless the server has it already. What it throws says nothing about the server while `isOpen`. */
export async function makeOnce<Content, Result>(change: OnlyOnce<Content, Result>): Promise<Outcome<Result>> {
  const { name, content, send, find } = change;
  const settled = (result: Result, isEarlier = false): Outcome<Result> => {
    attempts.remove(name);
    return { result, isEarlier };
  };
  const last = attempts.read(name) as Attempt<Content> | undefined;
  const isRepeated = last !== undefined && isSame(last.content, content);
  if (last) {
    const found = await find(last);
    if (found !== undefined) return settled(found, !isRepeated);
  }
  const attempt = isRepeated ? last : { id: newRequestID(), content, begunAt: dayjs().toISOString() };
  // A full phone has reported that. The change itself can still be made.
  await attempts.write(name, attempt).catch(() => undefined);
  try {
    return settled(await send(attempt));
  } catch (error) {
    // The server may refuse a second one just because it has the first, which was still on its way a moment ago.
    const isFinal = error instanceof RefusalError;
    const found = isFinal && !isRepeated ? undefined : await find(attempt).catch(() => undefined);
    if (found !== undefined) return settled(found);
    if (isFinal) attempts.remove(name);
    throw error;
  }
}

/** Whether the outcome of a change is unknown: it is on its way, or no answer came back. */
export const isOpen = (name: string): boolean => attempts.has(name);

export const useIsOpen = (name: string): boolean =>
  useSyncExternalStore(attempts.follow.bind(attempts), () => isOpen(name));

/** The person has thrown the draft away. */
export const forgetAttempt = (name: string): void => attempts.remove(name);
