import { type InfiniteData, type QueryKey } from '@tanstack/react-query';

import { queryClient } from './query-client';

/**
 * Asks for the first page of a list again, and forgets the others: forty pages would be forty requests. Like `refetch`, it
 * gives the reason if that fails.
 */
export async function restartPages(queryKey: QueryKey): Promise<{ error: Error | null }> {
  queryClient.setQueryData<InfiniteData<unknown>>(
    queryKey,
    (list) => list && { pages: list.pages.slice(0, 1), pageParams: list.pageParams.slice(0, 1) },
  );
  await queryClient.invalidateQueries({ queryKey, exact: true });
  return { error: queryClient.getQueryState(queryKey)?.error ?? null };
}
