import { type InfiniteData, type QueryKey } from '@tanstack/react-query';

import { queryClient } from './query-client';

/** How the server sends most of its long lists. */
export interface Page<Rows> {
  docs?: Rows;
  /** Counted from 1. */
  page?: number;
  totalPages?: number;
}

export const getNextPage = ({ page, totalPages }: Page<unknown>) =>
  page && totalPages && page < totalPages ? page + 1 : undefined;

export const hasOnePage = (queryKey: QueryKey) =>
  queryClient.getQueryData<InfiniteData<unknown>>(queryKey)?.pages.length === 1;
