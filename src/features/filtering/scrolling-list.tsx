import { type UseQueryResult } from '@tanstack/react-query';
import { type ComponentProps, type ReactElement } from 'react';

import { VirtualList } from '@/ui';

import { ListNotice } from './list-notice';
import { ListRest } from './list-rest';
import { ListScrollView, ListTop } from './list-scroll-view';
import { usePullDown } from './use-pull-down';
import { useScrollPlace } from './use-scroll-place';

type Props<Item> = Pick<
  ComponentProps<typeof ListNotice>,
  'state' | 'loadingText' | 'offlineTexts' | 'emptyTexts' | 'isSearched'
> &
  Pick<
    ComponentProps<typeof VirtualList<Item>>,
    | 'renderItem'
    | 'keyExtractor'
    | 'getItemType'
    | 'numColumns'
    | 'extraData'
    | 'onEndReached'
    | 'onEndReachedThreshold'
    | 'ListFooterComponent'
  > & {
    /** Where the items come from. */
    query: Pick<UseQueryResult<unknown>, 'isRefetching'> & { refetch: () => Promise<{ error: unknown }> };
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
  loadingText,
  offlineTexts,
  emptyTexts,
  isSearched,
  items,
  header,
  bar,
  title,
  subject,
  ListFooterComponent,
  ...props
}: Props<Item>) {
  const pullDown = usePullDown(query.refetch);
  const { listProps, onHeaderLayout } = useScrollPlace<Item>(items.length > 0 ? subject : '');
  const notice = (
    <ListNotice
      state={state}
      loadingText={loadingText}
      offlineTexts={offlineTexts}
      emptyTexts={emptyTexts}
      isSearched={isSearched}
      onRetry={() => void query.refetch()}
    />
  );
  // Some items may be there though all others are not.
  const isIncomplete = items.length > 0 && state !== 'ready';
  return (
    <ListRest>
      <ListTop value={{ header, onHeaderLayout, bar }}>
        <VirtualList
          {...listProps}
          {...props}
          data={items}
          renderScrollComponent={ListScrollView}
          ListHeaderComponent={title}
          ListEmptyComponent={notice}
          ListFooterComponent={isIncomplete ? notice : ListFooterComponent}
          refreshing={query.isRefetching}
          onRefresh={() => void pullDown()}
          // A touch on a row while the keyboard is up presses the row.
          keyboardShouldPersistTaps="handled"
        />
      </ListTop>
    </ListRest>
  );
}
