import { type InfiniteData, type QueryKey, useInfiniteQuery } from '@tanstack/react-query';
import { useCallback } from 'react';

import { type Cacheable } from './queries';
import { queryClient } from './query-client';
import { restartPages } from './restart-pages';

/** How the server sends most of its long lists. */
export interface Page<Rows> {
  docs?: Rows;
  /** Counted from 1. */
  page?: number;
  totalPages?: number;
}

export const getNextPage = ({ page, totalPages }: Page<unknown>) =>
  page && totalPages && page < totalPages ? page + 1 : undefined;

/** The rows of all pages. While people page, new rows push old ones to the next page: by its id, each stands once. */
export const eachOnce =
  <PageOf, Row>(rowsOf: (page: PageOf) => readonly Row[], idOf: (row: Row) => string) =>
  (pages: PageOf[]): Row[] => [...new Map(pages.flatMap(rowsOf).map((row) => [idOf(row), row])).values()];

interface PagedList<PageOf, Rows> {
  queryKey: QueryKey;
  fetchPage: (page: number) => Promise<PageOf>;
  /** The number of the page that follows the last one, if any. */
  getNextPage: (last: PageOf, pages: PageOf[], page: number) => number | undefined;
  /** Stays the same function: a long list is joined anew only when it has changed. `eachOnce` makes most of them. */
  join: (pages: PageOf[]) => Rows;
  enabled?: boolean;
  notifyOnChangeProps?: 'all';
}

/**
 * A long list, as far as it is loaded. By itself it never asks again for what it has: forty pages would be forty requests.
 */
export function usePagedQuery<PageOf, Rows>({
  fetchPage,
  getNextPage,
  join,
  ...options
}: PagedList<PageOf, Rows> & Cacheable<PageOf>) {
  const { queryKey } = options;
  const query = useInfiniteQuery({
    ...options,
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: 1,
    getNextPageParam: getNextPage,
    select: useCallback(({ pages }: InfiniteData<PageOf>) => join(pages), [join]),
    staleTime: Infinity,
  });
  return {
    query,
    queryKey,
    /** Begins again with the first page. */
    restart: () => restartPages(queryKey),
    hasOnePage: () => queryClient.getQueryData<InfiniteData<unknown>>(queryKey)?.pages.length === 1,
    /** In milliseconds since 1970; 0 while there are no rows. */
    getUpdatedAt: () => queryClient.getQueryState(queryKey)?.dataUpdatedAt ?? 0,
  };
}
