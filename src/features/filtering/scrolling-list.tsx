import { type UseQueryResult } from '@tanstack/react-query';
import { type ComponentProps, type ReactElement } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { type ListState } from '@/services/query/list-state';
import { ListEmptyItem, ListFailedItem, Spinner, VirtualList } from '@/ui';

import { ListScrollView, ListTop } from './list-scroll-view';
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
    /** Scrolls away with the items, since a small phone has no room for both. */
    header: ReactElement;
    /** Stands below the header, and stays in view. */
    bar: ReactElement;
    /** Stands right above the items. */
    title?: ReactElement;
    /** What the items were searched and filtered by. */
    subject: string;
  };

/** A list that is fetched again when it is pulled down, and keeps its place under other screens. */
export function ScrollingList<Item>({
  query,
  state,
  offlineTexts,
  items,
  header,
  bar,
  title,
  subject,
  ...props
}: Props<Item>) {
  const { listProps, onHeaderLayout } = useScrollPlace<Item>(subject);
  return (
    <ListTop value={{ header, onHeaderLayout, bar }}>
      <VirtualList
        {...listProps}
        {...props}
        data={items}
        renderScrollComponent={ListScrollView}
        ListHeaderComponent={title}
        ListEmptyComponent={<Notice query={query} state={state} offlineTexts={offlineTexts} />}
        refreshing={query.isRefetching}
        onRefresh={() => void query.refetch()}
        // A touch on a row while the keyboard is up presses the row.
        keyboardShouldPersistTaps="handled"
      />
    </ListTop>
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
