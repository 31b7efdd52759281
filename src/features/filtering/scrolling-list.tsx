import { type UseQueryResult } from '@tanstack/react-query';
import { type ComponentProps } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { type ListState } from '@/services/query/list-state';
import { ListEmptyItem, ListFailedItem, Spinner, VirtualList } from '@/ui';

import { useScrollPlace } from './use-scroll-place';

interface NoticeProps {
  /** Where the items come from. */
  query: UseQueryResult<unknown>;
  /** What `useListState` says of the query. */
  state: ListState;
  /** What the person reads when only the server has the items; by default that the phone is offline. */
  offlineTexts?: { title: string; description: string };
}

type Props<Item> = NoticeProps &
  Pick<
    ComponentProps<typeof VirtualList<Item>>,
    'renderItem' | 'keyExtractor' | 'getItemType' | 'numColumns' | 'extraData'
  > & {
    items: Item[];
    /** Stands above the items and scrolls with them, since a small phone has no room for both. */
    header: ComponentProps<typeof VirtualList<Item>>['ListHeaderComponent'];
  };

/** A list that is fetched again when it is pulled down, and keeps its place under other screens. */
export function ScrollingList<Item>({ query, state, offlineTexts, items, header, ...props }: Props<Item>) {
  return (
    <VirtualList
      {...useScrollPlace<Item>()}
      {...props}
      data={items}
      ListHeaderComponent={header}
      ListEmptyComponent={<Notice query={query} state={state} offlineTexts={offlineTexts} />}
      refreshing={query.isRefetching}
      onRefresh={() => void query.refetch()}
      // A touch on a row while the keyboard is up presses the row.
      keyboardShouldPersistTaps="handled"
    />
  );
}

/** Says why there are no items. */
function Notice({ query, state, offlineTexts }: NoticeProps) {
  const { LL } = useI18nContext();
  const { youAreOffline, youAreOfflineDescription } = LL.home.home.offline;
  const { noResults, noResultDescription } = LL.schedule.schedule;
  switch (state) {
    case 'loading':
      return <Spinner size="large" color="$primary" py="$tw10" />;
    case 'failed':
      return <ListFailedItem onRetry={() => void query.refetch()} />;
    case 'offline':
      return (
        <ListEmptyItem height={0} title={youAreOffline()} description={youAreOfflineDescription()} {...offlineTexts} />
      );
    case 'ready':
      return <ListEmptyItem height={0} title={noResults()} description={noResultDescription()} />;
  }
}
