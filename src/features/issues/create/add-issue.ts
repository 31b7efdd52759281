/*
 * Gives makeOnce two ways to deal with a new issue, one that creates it under the attempt's id and
 * one that asks whether it has arrived, both working from the content kept in the attempt.
 */
import { type NewIssue } from '@/features/issues/data/issue-repository';
import { issueUsecase } from '@/features/issues/data/issue-usecase';
import { toEarliestServerTime, toServerTime } from '@/services/firebase/server-time';
import { makeOnce } from '@/services/session/attempts';

/** What a form of a new issue holds. */
export type Entered<Values> = Pick<NewIssue, 'attachments' | 'approval'> & { values: Values };

interface Adding<Values> {
  draft: string;
  content: Entered<Values>;
  /** Completes the valid values. The files come by themselves. */
  complete: (values: Values) => Omit<NewIssue, 'attachments' | 'approval'>;
  /** The person's name. */
  reporter: string | undefined;
}

/** Adds the issue, once. */
export function addIssue<Values>({ draft, content, complete, reporter }: Adding<Values>) {
  const toIssue = ({ values, ...others }: Entered<Values>) => ({ ...complete(values), ...others });
  return makeOnce({
    name: draft,
    content,
    send: async (attempt) => {
      await issueUsecase.createIssue(toIssue(attempt.content), attempt.id);
      return true;
    },
    find: async ({ content: sent, begunAt, sentAt }) => {
      // The search needs server times, so both ends of the attempt are converted first.
      const [first, last] = await Promise.all([toEarliestServerTime(begunAt), toServerTime(sentAt)]);
      // Turns false into undefined, so that an issue that wasn't found doesn't count as a result.
      return (await issueUsecase.hasArrived(toIssue(sent), { first, last }, reporter)) || undefined;
    },
  });
}
