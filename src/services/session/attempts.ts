import { useSyncExternalStore } from 'react';

import { dayjs } from '@/domain/dates';
import { HeldRequestError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { newRequestID } from '@/services/api/request-id';

import { openUnsentWork } from './open-unsent-work';
import { lastSignedInUser } from './personal-data';

/** A change that does harm when it is made twice, from before it is sent until its outcome is known. */
export interface Attempt<Content> {
  /** Travels with the request (`withRequestID`). Not every back end knows such ids. */
  id: string;
  content: Content;
  /** An ISO date. */
  begunAt: string;
  /** When it was sent last: an ISO date. */
  sentAt: string;
  /** It was never sent, or it failed and wasn't there. It keeps its id: a request may still arrive. */
  isMissing?: boolean;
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

/** The last one of the person who is signed in. Whoever signs in meanwhile has others, under the same names. */
function ownAttempt<Content>(name: string) {
  const personID = lastSignedInUser.get();
  const isOwn = () => lastSignedInUser.get() === personID;
  return {
    last: attempts.read(name) as Attempt<Content> | undefined,
    keep: async (attempt: Attempt<Content>) => {
      // A full phone has reported that. The change itself can still be made.
      if (isOwn()) await attempts.write(name, attempt).catch(() => undefined);
    },
    forget: () => {
      if (isOwn()) attempts.remove(name);
    },
  };
}

/** Looks whether a change has arrived whose outcome is unknown, and gives what `send` would have given. */
export async function findArrived<Content, Result>({ name, find }: Pick<OnlyOnce<Content, Result>, 'name' | 'find'>) {
  const { last, forget } = ownAttempt<Content>(name);
  const found = last && (await find(last));
  if (found !== undefined) forget();
  return found;
}

/** Makes a change, unless the server has it already. What it throws says nothing about the server while `isOpen`. */
export async function makeOnce<Content, Result>(change: OnlyOnce<Content, Result>): Promise<Outcome<Result>> {
  const { name, content, send, find } = change;
  const { last, keep, forget } = ownAttempt<Content>(name);
  const isRepeated = last !== undefined && isSame(last.content, content);
  const arrived = await findArrived(change);
  if (arrived !== undefined) return { result: arrived, isEarlier: !isRepeated };
  const sentAt = dayjs().toISOString();
  const { id, begunAt } = isRepeated ? last : { id: newRequestID(), begunAt: sentAt };
  const attempt = { id, content, begunAt, sentAt };
  await keep(attempt);
  try {
    const result = await send(attempt);
    forget();
    return { result, isEarlier: false };
  } catch (error) {
    if (error instanceof HeldRequestError) {
      // It was never sent. Whoever looks all the same would wait for the network as long again.
      await keep({ ...attempt, isMissing: true });
      throw error;
    }
    // The server may refuse a second one just because it has the first, which was still on its way a moment ago.
    const isFinal = error instanceof RefusalError;
    const found = isFinal && !isRepeated ? undefined : await find(attempt).catch(() => null);
    if (found || (isFinal && found === undefined)) forget();
    else if (found === undefined) await keep({ ...attempt, isMissing: true });
    if (found) return { result: found, isEarlier: false };
    throw error;
  }
}

/** Whether the outcome of a change is unknown: it is on its way, or no answer came back. */
export function isOpen(name: string): boolean {
  const attempt = attempts.read(name);
  return attempt !== undefined && !attempt.isMissing;
}

export const useIsOpen = (name: string): boolean =>
  useSyncExternalStore(attempts.follow.bind(attempts), () => isOpen(name));

/** The person has thrown the draft away. */
export const forgetAttempt = (name: string): void => attempts.remove(name);
