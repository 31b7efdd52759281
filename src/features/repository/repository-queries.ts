import { type InfiniteData, useInfiniteQuery, useMutation } from '@tanstack/react-query';

import { RepositoryItemOperations } from '@/domain/file-repository';
import { hasOnePage } from '@/services/query/paged-list';
import { restartPages } from '@/services/query/restart-pages';

import {
  type RepositoryEntity,
  type RepositoryItemsPage,
  type RepositoryQuery,
  repositoryRepository,
} from './repository-repository';

export const repositoryQueryKey = {
  GET_REPOSITORY_ITEMS: (query: Omit<RepositoryQuery, 'page'>) => ['get-repository', query] as const,
};

/** The heading of a day, or an entry below it. */
export type RepositoryRow = { date: string } | RepositoryEntity;

export const isHeading = (row: RepositoryRow): row is { date: string } => 'date' in row;

/** Folders first. A day that goes on over several pages has one heading, and what others moved meanwhile stands once. */
export function toRows({ pages }: InfiniteData<RepositoryItemsPage>): RepositoryRow[] {
  const entries = new Map<string, RepositoryEntity>();
  const days = new Map<string, string[]>();
  const add = (entity: RepositoryEntity, date = '') => {
    if (!entries.has(entity.entityID)) days.set(date, [...(days.get(date) ?? []), entity.entityID]);
    entries.set(entity.entityID, entity);
  };
  for (const { folders = [] } of pages) folders.forEach((folder) => add(folder));
  for (const doc of pages.flatMap(({ docs = [] }) => docs)) {
    if ('entities' in doc) doc.entities.forEach((entity) => add(entity, doc.date));
    else add(doc);
  }
  return [...days].flatMap(([date, ids]) => [...(date ? [{ date }] : []), ...ids.map((id) => entries.get(id)!)]);
}

export function useRepositoryQuery(query: Omit<RepositoryQuery, 'page'>) {
  const queryKey = repositoryQueryKey.GET_REPOSITORY_ITEMS(query);
  const list = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) => repositoryRepository.getRepositoryItems({ ...query, page: pageParam }),
    initialPageParam: 1,
    getNextPageParam: ({ page, totalPages = 0 }) => (Number(page) < totalPages ? Number(page) + 1 : undefined),
    select: (data) => ({ rows: toRows(data), folderName: data.pages[0]?.folderInfo?.name }),
    staleTime: Infinity,
  });
  return { list, restart: () => restartPages(queryKey), hasOnePage: () => hasOnePage(queryKey) };
}

/** Tells the server that somebody looked into it: then it stands among the recent ones. Nobody waits for that. */
export const useOpenItem = () =>
  useMutation({
    mutationFn: (entityID: string) =>
      repositoryRepository.updateRepositoryItem({ operation: RepositoryItemOperations.OPEN, entityIDs: [entityID] }),
    meta: { skipGlobalError: true },
  });
