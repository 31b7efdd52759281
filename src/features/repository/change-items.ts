import { RepositoryItemOperations } from '@/domain/file-repository';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useToastController } from '@/ui';

import { changeListed, type Pages, repositoryQueryKey } from './repository-queries';
import {
  type RepositoryChange,
  type RepositoryEntity,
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

/** One change of one or several entries. The lists show it when the server has accepted it. */
export function useChangeItems() {
  const toast = useToastController();
  return useMutation({
    /** `done` is said when the server has accepted it. */
    mutationFn: ({ done: _, ...change }: RepositoryChange & { done: string }) =>
      repositoryRepository.updateRepositoryItem(change),
    onSuccess: (_, { done, ...change }) => {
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
