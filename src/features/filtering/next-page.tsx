import { ListFailedItem, Spinner } from '@/ui';

interface PagedQuery {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  refetch: (options: { cancelRefetch: boolean }) => Promise<unknown>;
  fetchNextPage: (options?: { cancelRefetch: boolean }) => Promise<unknown>;
}

/** For the end of a list. A page that was refused is asked for again by its own button. */
export async function loadMore(query: PagedQuery) {
  if (!query.hasNextPage || query.isFetchingNextPage || query.isFetchNextPageError) return;
  const joining = { cancelRefetch: false };
  // A list tells only once that its end is reached, and a page that is asked for now would end the fetch of the others.
  if (query.isFetching) await query.refetch(joining);
  await query.fetchNextPage(joining);
}

/** What becomes of the next page, at the end of a list. */
export function NextPage({
  query: { isFetchingNextPage, isFetchNextPageError, fetchNextPage },
}: {
  query: PagedQuery;
}) {
  if (isFetchingNextPage) return <Spinner color="$primary" py="$tw4" />;
  return isFetchNextPageError ? <ListFailedItem onRetry={() => void fetchNextPage()} /> : null;
}
