import { type InfiniteData, type QueryKey } from '@tanstack/react-query';

import { queryClient } from './query-client';

/** Asks for the first page of a list again, and forgets the others: forty pages would be forty requests. */
export function restartPages(queryKey: QueryKey): Promise<void> {
  queryClient.setQueryData<InfiniteData<unknown>>(
    queryKey,
    (list) => list && { pages: list.pages.slice(0, 1), pageParams: list.pageParams.slice(0, 1) },
  );
  return queryClient.invalidateQueries({ queryKey, exact: true });
}
