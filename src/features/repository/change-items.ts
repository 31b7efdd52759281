import { RepositoryItemOperations } from '@/domain/file-repository';
import { confirmed } from '@/services/api/confirmed';
import { type CallOptions } from '@/services/api/http-client';
import { RefusalError } from '@/services/api/refusal-error';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { useToastController } from '@/ui';

import { changeListed, isHeading, type Pages, repositoryQueryKey, toRows } from './repository-queries';
import {
  type RepositoryChange,
  type RepositoryEntity,
  type RepositoryItemsPage,
  type RepositoryQuery,
  repositoryRepository,
} from './repository-repository';

const { RENAME, STARRED, REMOVE_STARRED, SHARE, MOVE_TO, RESTORE } = RepositoryItemOperations;

/** What a list shows of an entry after an accepted change; nothing when it belongs there no longer. */
export function afterChange(
  entity: RepositoryEntity,
  { operation, name = entity.name, sharedUserIDs, parentID = '' }: RepositoryChange,
  { list, qSearch, parentID: listedFolder = '' }: Omit<RepositoryQuery, 'page'>,
): RepositoryEntity | undefined {
  switch (operation) {
    case RENAME:
      return { ...entity, name };
    case STARRED:
      return { ...entity, isStarred: true };
    case REMOVE_STARRED:
      return list === 'starred' ? undefined : { ...entity, isStarred: false };
    case SHARE:
      return { ...entity, sharedUsers: sharedUserIDs };
    case MOVE_TO: {
      // The others, and what was searched for, don't go by place.
      const isPlace = (list === 'myFiles' || list === 'folder') && !qSearch;
      return isPlace && parentID !== listedFolder ? undefined : entity;
    }
    default:
      return undefined;
  }
}

export interface AskedChange extends RepositoryChange {
  /** With whom an entry was shared when the person chose others: only those who were ticked or cleared are changed. */
  knownUserIDs?: string[];
}

/** These entries as a list on the screen has them, and as the server has them there now: by their ids, those it still lists. */
async function compareListed(entityIDs: readonly string[]) {
  const find = (pages: readonly RepositoryItemsPage[]) =>
    toRows(pages).filter((row): row is RepositoryEntity => !isHeading(row) && entityIDs.includes(row.entityID));
  const lists = queryClient.getQueriesData<Pages>({ queryKey: repositoryQueryKey.ALL_ITEMS, type: 'active' });
  for (const [queryKey, { pages = [] } = {}] of lists) {
    const shown = find(pages);
    if (shown.length === 0) continue;
    const query = queryKey[1] as Omit<RepositoryQuery, 'page'>;
    const present = new Map<string, RepositoryEntity>();
    const look = async (page: number) => {
      const { totalPages = 0, ...answer } = await repositoryRepository.getRepositoryItems({ ...query, page });
      find([answer]).forEach((entity) => present.set(entity.entityID, entity));
      return totalPages;
    };
    // Most entries still stand where they stood, and somebody waits.
    const usual = pages.findIndex((page) => find([page]).length > 0) + 1;
    let totalPages = await look(usual);
    for (let page = 1; page <= totalPages && present.size < shown.length; page++) {
      if (page !== usual) totalPages = await look(page);
    }
    return { query, shown, present };
  }
  return undefined;
}

const toText = ({ name, isStarred = false, sharedUsers = [] }: RepositoryEntity) =>
  JSON.stringify([name, isStarred, [...sharedUsers].sort()]);

/** Whether the server lists the entries as this change leaves them. */
async function isListedAfter(change: RepositoryChange): Promise<boolean> {
  const listed = await compareListed(change.entityIDs);
  return !!listed?.shown.every((entity) => {
    const wanted = afterChange(entity, change, listed.query);
    const present = listed.present.get(entity.entityID);
    // What shows no difference proves nothing.
    return wanted ? wanted !== entity && !!present && toText(present) === toText(wanted) : !present;
  });
}

/** Changes that got no answer, each with who asked for it. */
const unanswered = new Set<string>();

/** Gives the change as the server has accepted it. */
export async function changeItems({ knownUserIDs, ...asked }: AskedChange): Promise<RepositoryChange> {
  const change = { ...asked };
  if (knownUserIDs) {
    // The server takes all people at once, and others may have shared the entry since it was listed.
    const chosen = asked.sharedUserIDs ?? [];
    const listed = await compareListed(asked.entityIDs);
    const entity = listed?.present.get(asked.entityIDs[0]!);
    const present = entity ? (entity.sharedUsers ?? []) : knownUserIDs;
    const kept = present.filter((userID) => chosen.includes(userID) || !knownUserIDs.includes(userID));
    const added = chosen.filter((userID) => !knownUserIDs.includes(userID) && !present.includes(userID));
    change.sharedUserIDs = [...kept, ...added];
  }
  const name = JSON.stringify([lastSignedInUser.get(), change]);
  const send = (sameRequest: CallOptions) => repositoryRepository.updateRepositoryItem(change, sameRequest);
  try {
    await confirmed(send, () => isListedAfter(change), unanswered.has(name));
  } catch (error) {
    if (!(error instanceof RefusalError)) unanswered.add(name);
    throw error;
  }
  unanswered.delete(name);
  return change;
}

/** One change of one or several entries. The lists show it when the server has accepted it. */
export function useChangeItems() {
  const toast = useToastController();
  return useMutation({
    /** `done` is said when the server has accepted it. */
    mutationFn: ({ done: _, ...change }: AskedChange & { done: string }) => changeItems(change),
    onSuccess: (change, { done }) => {
      for (const [queryKey, list] of queryClient.getQueriesData<Pages>({ queryKey: repositoryQueryKey.ALL_ITEMS })) {
        const query = queryKey[1] as RepositoryQuery;
        const write = (entity: RepositoryEntity) => afterChange(entity, change, query);
        if (list) queryClient.setQueryData(queryKey, changeListed(list, change.entityIDs, write));
      }
      // The lists that have gained it don't know of it. One that found out in front of the person would keep its rows in
      // place, and the new one out of view.
      if (([RESTORE, MOVE_TO, STARRED] as RepositoryItemOperations[]).includes(change.operation)) {
        queryClient.removeQueries({ queryKey: repositoryQueryKey.ALL_ITEMS, type: 'inactive' });
      }
      toast.show(done);
    },
  });
}
