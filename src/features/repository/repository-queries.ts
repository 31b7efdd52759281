import { type InfiniteData, useInfiniteQuery, useMutation } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';

import { RepositoryItemOperations, RepositoryListEnum } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { hasOnePage } from '@/services/query/paged-list';
import { queryClient } from '@/services/query/query-client';
import { restartPages } from '@/services/query/restart-pages';
import { useToastController } from '@/ui';

import {
  type RepositoryDateGroup,
  type RepositoryEntity,
  type RepositoryItemsPage,
  type RepositoryQuery,
  repositoryRepository,
} from './repository-repository';

const ITEMS = 'get-repository';

export const repositoryQueryKey = {
  GET_REPOSITORY_ITEMS: (query: Omit<RepositoryQuery, 'page'>) => [ITEMS, query] as const,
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
  // What was listed before may have changed while another list was open.
  const subject = JSON.stringify(query);
  const refresh = useEffectEvent(() => void (list.data && !list.isFetching && restartPages(queryKey)));
  const shown = useRef(subject);
  useEffect(() => {
    if (shown.current !== subject) refresh();
    shown.current = subject;
  }, [subject]);
  return { list, restart: () => restartPages(queryKey), hasOnePage: () => hasOnePage(queryKey) };
}

type Pages = InfiniteData<RepositoryItemsPage>;

/** Changes an entry wherever it is listed, found by its id. Nothing in its place takes it out. */
export function changeListed(
  { pages, ...list }: Pages,
  entityID: string,
  change: (entity: RepositoryEntity) => RepositoryEntity | undefined,
): Pages {
  const write = (entities: RepositoryEntity[]) =>
    entities.flatMap((entity) => (entity.entityID === entityID ? (change(entity) ?? []) : [entity]));
  return {
    ...list,
    pages: pages.map(({ docs = [], folders = [], ...page }) => ({
      ...page,
      folders: write(folders),
      docs: docs.flatMap((doc): (RepositoryEntity | RepositoryDateGroup)[] => {
        if (!('entities' in doc)) return write([doc]);
        const entities = write(doc.entities);
        // A day without entries needs no heading.
        return entities.length > 0 ? [{ ...doc, entities }] : [];
      }),
    })),
  };
}

/** Shows a new file in the lists of its folder that aren't narrowed down. */
export function addListed(file: RepositoryEntity, parentID: string): void {
  for (const [queryKey, list] of queryClient.getQueriesData<Pages>({ queryKey: [ITEMS] })) {
    const query = queryKey[1] as Omit<RepositoryQuery, 'page'>;
    const isShown = parentID ? query.parentID === parentID : query.list === RepositoryListEnum.MY_FILES;
    const [first, ...others] = list?.pages ?? [];
    if (!list || !first || !isShown || Object.keys(query).some((name) => name.startsWith('q'))) continue;
    const pages = [{ ...first, docs: [file, ...(first.docs ?? [])] }, ...others];
    queryClient.setQueryData<Pages>(queryKey, { ...list, pages });
  }
}

const { OPEN, RENAME, STARRED, REMOVE_STARRED, EMPTY_TRASH } = RepositoryItemOperations;

interface ItemChange {
  entityID: string;
  operation: RepositoryItemOperations;
  /** The new one, of a file or folder that is renamed. */
  name?: string;
  /** Said when the server has accepted it. */
  done: string;
}

/** One change of one entry. The lists show it when the server has accepted it. */
export function useChangeItem() {
  const toast = useToastController();
  return useMutation({
    mutationFn: ({ entityID, operation, name }: ItemChange) =>
      repositoryRepository.updateRepositoryItem({ operation, entityIDs: [entityID], name }),
    onSuccess: (_, { entityID, operation, name, done }) => {
      const stays = operation === STARRED || operation === REMOVE_STARRED || operation === RENAME;
      for (const [queryKey, list] of queryClient.getQueriesData<Pages>({ queryKey: [ITEMS] })) {
        const { list: kind } = queryKey[1] as RepositoryQuery;
        const isListed = stays && !(operation === REMOVE_STARRED && kind === 'starred');
        const change = (entity: RepositoryEntity) => {
          if (!isListed) return undefined;
          return name ? { ...entity, name } : { ...entity, isStarred: operation === STARRED };
        };
        if (list) queryClient.setQueryData(queryKey, changeListed(list, entityID, change));
      }
      toast.show(done);
    },
  });
}

/** Destroys all that the person has thrown away. */
export function useEmptyTrash() {
  const toast = useToastController();
  const { emptyTrashModal } = useI18nContext().LL.repository;
  return useMutation({
    mutationFn: () => repositoryRepository.updateRepositoryItem({ operation: EMPTY_TRASH, entityIDs: [] }),
    onSuccess: () => {
      toast.show(emptyTrashModal.success());
      for (const [queryKey, list] of queryClient.getQueriesData<Pages>({ queryKey: [ITEMS] })) {
        if (list && (queryKey[1] as RepositoryQuery).list === 'trash') {
          queryClient.setQueryData<Pages>(queryKey, { pages: [{ docs: [] }], pageParams: [1] });
        }
      }
    },
  });
}

/** In the folder that is open, or at the top. */
export function useCreateFolder(parentID: string) {
  const toast = useToastController();
  const { LL } = useI18nContext();
  return useMutation({
    mutationFn: (name: string) => repositoryRepository.createFolder(name, parentID),
    onSuccess: (_, fileName) => {
      toast.show(LL.repository.newFolderModal.success({ fileName }));
      // Whatever is open may show it.
      void queryClient.invalidateQueries({ queryKey: [ITEMS] });
    },
  });
}

/** Tells the server that somebody looked into it: then it stands among the recent ones. Nobody waits for that. */
export const useOpenItem = () =>
  useMutation({
    mutationFn: (entityID: string) =>
      repositoryRepository.updateRepositoryItem({ operation: OPEN, entityIDs: [entityID] }),
    meta: { skipGlobalError: true },
  });
