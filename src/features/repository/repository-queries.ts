import { type InfiniteData } from '@tanstack/react-query';

import {
  Kind,
  RepositoryItemOperations,
  RepositoryListEnum,
  RepositorySortByOptionsEnum,
} from '@/domain/file-repository';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { confirmed } from '@/services/api/confirmed';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { restartPages } from '@/services/query/restart-pages';
import { usePagedQuery } from '@/services/query/use-paged-query';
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
  ALL_ITEMS: [ITEMS] as const,
  GET_REPOSITORY_ITEMS: (query: Omit<RepositoryQuery, 'page'>) => [ITEMS, query] as const,
  GET_REPOSITORY_FOLDERS: ['get-repository-folders'] as const,
};

export interface ListedPage extends RepositoryItemsPage {
  /** So many entries came with it. */
  received?: number;
  /** An entry has left the list since the page came. */
  hasLost?: boolean;
}

export type Pages = InfiniteData<ListedPage>;

const countEntries = ({ docs = [], folders = [] }: RepositoryItemsPage) =>
  docs.reduce((sum, doc) => sum + ('entities' in doc ? doc.entities.length : 1), folders.length);

/** The heading of a day, or an entry below it. */
export type RepositoryRow = { date: string } | RepositoryEntity;

export const isHeading = (row: RepositoryRow): row is { date: string } => 'date' in row;

/** Folders first. A day that goes on over several pages has one heading, and what others moved meanwhile stands once. */
export function toRows(pages: readonly RepositoryItemsPage[]): RepositoryRow[] {
  const entries = new Map<string, RepositoryEntity>();
  /** By their days, and by nothing what has no heading. */
  const days = new Map<string | undefined, string[]>();
  const add = (entity: RepositoryEntity, date?: string) => {
    if (!entries.has(entity.entityID)) days.set(date, [...(days.get(date) ?? []), entity.entityID]);
    entries.set(entity.entityID, entity);
  };
  for (const { folders = [] } of pages) folders.forEach((folder) => add(folder));
  for (const doc of pages.flatMap(({ docs = [] }) => docs)) {
    if ('entities' in doc) doc.entities.forEach((entity) => add(entity, doc.date ?? ''));
    else add(doc);
  }
  return [...days].flatMap(([date, ids]) => [
    ...(date === undefined ? [] : [{ date }]),
    ...ids.map((id) => entries.get(id)!),
  ]);
}

/** Made once for each answer: a tick in a long list doesn't make all of its rows again. */
const toList = (pages: ListedPage[]) => ({ rows: toRows(pages), folderName: pages[0]?.folderInfo?.name });

/**
 * After entries have left the list, those that follow have moved up on the server: the list goes on with the page in
 * which it now ends.
 */
export function nextPage(last: ListedPage, pages: ListedPage[]): number | undefined {
  let page = Number(last.page) + 1;
  const pageSize = pages[0]?.received;
  // The query asks this at each drawing: only a list with a gap is counted.
  if (last.hasLost && pageSize) {
    const listed = toRows(pages).filter((row) => !isHeading(row)).length;
    page = Math.min(page, Math.floor(listed / pageSize) + 1);
  }
  return page <= (last.totalPages ?? 0) ? page : undefined;
}

export function useRepositoryQuery(query: Omit<RepositoryQuery, 'page'>) {
  const { query: list, ...steps } = usePagedQuery({
    queryKey: repositoryQueryKey.GET_REPOSITORY_ITEMS(query),
    fetchPage: async (number): Promise<ListedPage> => {
      const page = await repositoryRepository.getRepositoryItems({ ...query, page: number });
      return { ...page, received: countEntries(page) };
    },
    getNextPage: nextPage,
    join: toList,
  });
  const { parentID: _folder, qSearch: _search, ...choice } = query;
  useFreshRows(steps, choice);
  return { list, ...steps };
}

/** Changes entries wherever they are listed, found by their ids. Nothing in its place takes one out. */
export function changeListed(
  { pages, ...list }: Pages,
  entityIDs: readonly string[],
  change: (entity: RepositoryEntity) => RepositoryEntity | undefined,
): Pages {
  const changing = new Set(entityIDs);
  let hasLost = false;
  const write = (entities: RepositoryEntity[]) =>
    entities.flatMap((entity) => {
      if (!changing.has(entity.entityID)) return [entity];
      const changed = change(entity);
      hasLost ||= !changed;
      return changed ?? [];
    });
  const written = pages.map(({ docs = [], folders = [], ...page }) => ({
    ...page,
    folders: write(folders),
    docs: docs.flatMap((doc): (RepositoryEntity | RepositoryDateGroup)[] => {
      if (!('entities' in doc)) return write([doc]);
      const entities = write(doc.entities);
      // A day without entries needs no heading.
      return entities.length > 0 ? [{ ...doc, entities }] : [];
    }),
  }));
  return { ...list, pages: hasLost ? written.map((page) => ({ ...page, hasLost })) : written };
}

/** An entry of the lists that are shown, as the server has it now. */
export async function findFreshEntry(entityID: string): Promise<RepositoryEntity | undefined> {
  await queryClient.refetchQueries({ queryKey: [ITEMS], type: 'active' });
  return queryClient
    .getQueriesData<Pages>({ queryKey: [ITEMS], type: 'active' })
    .flatMap(([, list]) => toRows(list?.pages ?? []))
    .find((row): row is RepositoryEntity => !isHeading(row) && row.entityID === entityID);
}

/** Searched or filtered. */
export const isNarrowed = (query: object) => Object.keys(query).some((name) => name.startsWith('q'));

/**
 * Shows new entries in the lists of their folder. Those that are narrowed down are asked for again, and all when the server
 * hasn't said what is new.
 */
export function addListed(entities: readonly RepositoryEntity[], parentID: string): void {
  for (const [queryKey, list] of queryClient.getQueriesData<Pages>({ queryKey: [ITEMS] })) {
    const query = queryKey[1] as Omit<RepositoryQuery, 'page'>;
    const isShown = parentID ? query.parentID === parentID : query.list === RepositoryListEnum.MY_FILES;
    const [first, ...others] = list?.pages ?? [];
    if (!list || !first || !isShown) continue;
    // An answer that is on its way may not know of it yet.
    if (entities.length === 0 || isNarrowed(query) || queryClient.isFetching({ queryKey, exact: true }) > 0) {
      void restartPages(queryKey);
      continue;
    }
    const isFolder = ({ kind }: RepositoryEntity) => kind === Kind.FOLDER;
    const docs = [...entities.filter((entity) => !isFolder(entity)), ...(first.docs ?? [])];
    const folders = [...entities.filter(isFolder), ...(first.folders ?? [])];
    queryClient.setQueryData<Pages>(queryKey, { ...list, pages: [{ ...first, docs, folders }, ...others] });
  }
}

const { OPEN, EMPTY_TRASH } = RepositoryItemOperations;

async function isTrashEmpty(): Promise<boolean> {
  const order = { sortBy: RepositorySortByOptionsEnum.LAST_MODIFIED, sortType: 'desc' } as const;
  const page = await repositoryRepository.getRepositoryItems({ list: RepositoryListEnum.TRASH, ...order, page: 1 });
  return countEntries(page) === 0;
}

/** Destroys all that the person has thrown away. */
export function useEmptyTrash() {
  const toast = useToastController();
  const { emptyTrashModal } = useI18nContext().LL.repository;
  return useMutation({
    mutationFn: () =>
      confirmed(
        (sameRequest) =>
          repositoryRepository.updateRepositoryItem({ operation: EMPTY_TRASH, entityIDs: [] }, sameRequest),
        isTrashEmpty,
      ),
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

/** Tells the server that somebody looked into it: then it stands among the recent ones. Nobody waits for that. */
export const useOpenItem = () =>
  useMutation({
    mutationFn: (entityID: string) =>
      repositoryRepository.updateRepositoryItem({ operation: OPEN, entityIDs: [entityID] }),
    meta: { skipGlobalError: true },
  });
