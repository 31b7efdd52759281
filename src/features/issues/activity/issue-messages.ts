import { skipToken } from '@tanstack/react-query';
import { type DataSnapshot } from 'firebase/database';
import { useEffect, useState } from 'react';

import { type Issue } from '@/domain/issue';
import { type IssueMessage } from '@/domain/issue-message';
import { reactionNames, type Reactions } from '@/domain/message-reactions';
import { issueQueryKey, lookAgain } from '@/features/issues/data/issue-cache';
import { within } from '@/services/api/patience';
import { filteredErrors } from '@/services/error-reports/filtered-errors';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { toStoragePath } from '@/services/files/stored-paths';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useAuthedUser } from '@/services/users/use-authed-user';

/** A message with its key in the stream. */
export type StreamedMessage = IssueMessage & { key: string };

const streamKey = (path: string) => ['issue-messages', path] as const;

const pathOf = (organizationID: string, issueID: string) => `issueMessage/${organizationID}/${issueID}`;

/** The database gives a list with gaps as a record, or with `null` in them. */
const withoutGaps = <Item>(list: readonly Item[] | undefined): Item[] =>
  Object.values(list ?? {}).filter((item) => item !== null && item !== undefined);

function readReactions(reactions: Reactions): Reactions {
  const given = reactionNames.filter((name) => name in reactions);
  return { ...reactions, ...Object.fromEntries(given.map((name) => [name, withoutGaps(reactions[name])])) };
}

function readSnapshot(snapshot: DataSnapshot): StreamedMessage[] {
  const messages: StreamedMessage[] = [];
  snapshot.forEach((child) => {
    const { reactions = {}, ...message }: IssueMessage = child.val();
    messages.push({ ...message, reactions: readReactions(reactions), key: child.key });
  });
  return messages;
}

async function getStream(path: string) {
  const database = await firebaseRepository.getDatabase();
  const { ref } = await import('firebase/database');
  return ref(database, path);
}

/** So long the live database may take to answer, in milliseconds. */
const WAIT = 3_000;

/** Asks once for what is there now. Throws when there is no answer. */
export async function fetchIssueMessages(organizationID: string, issueID: string): Promise<StreamedMessage[]> {
  const { get } = await import('firebase/database');
  const [stream, other] = await Promise.all([issueID, 'none'].map((id) => getStream(pathOf(organizationID, id))));
  // What somebody listens to is read from memory. It is complete once the server has answered anything asked after it, be
  // it by a refusal.
  const answer = get(other!).catch(() => undefined);
  const messages = answer.then(() => get(stream!));
  return readSnapshot(await within(WAIT, messages, filteredErrors.ERROR_NETWORK_CONNECTION));
}

/** Calls back with all messages, now and after each change. Gives the operation that ends it. */
function listen(path: string, onMessages: (messages: StreamedMessage[]) => void, onError: (error: unknown) => void) {
  let isOver = false;
  let stop = () => undefined as void;
  const start = async () => {
    const stream = await getStream(path);
    const { onValue, orderByChild, query } = await import('firebase/database');
    if (isOver) return;
    stop = onValue(query(stream, orderByChild('createdAt')), (snapshot) => onMessages(readSnapshot(snapshot)), onError);
  };
  start().catch((error: unknown) => !isOver && onError(error));
  return () => {
    isOver = true;
    stop();
  };
}

/** Whether the issue is still as the phone has it. */
function isUpToDate(issueID: string, changes: readonly StreamedMessage[]): boolean {
  const { updatedAt = '' } = queryClient.getQueryData<Issue>(issueQueryKey.GET_ISSUE(issueID)) ?? {};
  return changes.every(({ createdAt }) => Date.parse(createdAt) <= Date.parse(updatedAt));
}

/** Follows an issue for as long as its screen is open: what others say about it, and what they change. */
export function useIssueStream(issueID: string) {
  const organizationID = useAuthedUser().data?.organizationID ?? '';
  const path = pathOf(organizationID, issueID);
  const [failedPath, setFailedPath] = useState('');
  const isFailed = failedPath === path;

  useEffect(() => {
    if (!organizationID || isFailed) return;
    let count: number | undefined;
    return listen(
      path,
      (current) => {
        queryClient.setQueryData(streamKey(path), current);
        const changes = current.filter(({ messageType }) => messageType !== 'comment');
        const isKnown = count === undefined ? isUpToDate(issueID, changes) : count === changes.length;
        count = changes.length;
        if (!isKnown) lookAgain(issueID);
      },
      (error) => {
        observabilitySentry.logError(error, { issueID });
        setFailedPath(path);
      },
    );
  }, [organizationID, path, isFailed, issueID]);

  return {
    /** The server refuses to tell more. */
    isFailed,
    listenAgain: () => setFailedPath(''),
  };
}

export type IssueStream = ReturnType<typeof useIssueStream>;

/** What the stream has told. Whoever comes back sees at first what was there. */
export function useIssueMessages(issueID: string): StreamedMessage[] | undefined {
  const organizationID = useAuthedUser().data?.organizationID ?? '';
  return useQuery<StreamedMessage[]>({ queryKey: streamKey(pathOf(organizationID, issueID)), queryFn: skipToken }).data;
}

/** How many messages of this person there are by now. Others draw nothing anew. */
export function useMessageCount(issueID: string, userID: string | undefined): number {
  const organizationID = useAuthedUser().data?.organizationID ?? '';
  const { data } = useQuery<StreamedMessage[], number>({
    queryKey: streamKey(pathOf(organizationID, issueID)),
    queryFn: skipToken,
    select: (messages) => messages.filter(({ createdBy }) => createdBy === userID).length,
  });
  return data ?? 0;
}

/** Where the files of a message lie. Older messages have them in three lists. */
export function getAttachments({ attachments, photos, videos, documents }: IssueMessage): string[] {
  const [all, ...kinds] = [attachments, photos, videos, documents].map(withoutGaps);
  return (all!.length > 0 ? all! : kinds.flat()).flatMap((entry) => {
    const path = typeof entry === 'string' ? entry : (entry as { path?: unknown }).path;
    return typeof path === 'string' && path ? [toStoragePath(path)] : [];
  });
}

export type ActivityTypes = 'all' | 'comments' | 'history';
export type ActivitySort = 'newest' | 'oldest';

const isOfType = { all: true, comments: true, history: false };

/** The messages of one kind, in their order. */
export function arrangeMessages(messages: StreamedMessage[], type: ActivityTypes, sort: ActivitySort) {
  const shown =
    type === 'all' ? messages : messages.filter((one) => (one.messageType === 'comment') === isOfType[type]);
  // Phones write their times in their own time zones.
  const timeOf = ({ createdAt }: StreamedMessage) => Date.parse(createdAt) || 0;
  const oldestFirst = [...shown].sort((one, other) => timeOf(one) - timeOf(other));
  return sort === 'oldest' ? oldestFirst : oldestFirst.reverse();
}
