import { type UseQueryResult } from '@tanstack/react-query';
import { type ComponentProps } from 'react';

import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, ListEmptyItem, Spinner, VirtualList, YStack } from '@/ui';

import { useScrollPlace } from './use-scroll-place';

type Props<Item> = Pick<
  ComponentProps<typeof VirtualList<Item>>,
  'renderItem' | 'keyExtractor' | 'getItemType' | 'numColumns' | 'extraData'
> & {
  /** Where the items come from. */
  query: UseQueryResult<unknown>;
  items: Item[];
  /** Stands above the items and scrolls with them, since a small phone has no room for both. */
  header: ComponentProps<typeof VirtualList<Item>>['ListHeaderComponent'];
};

export function ScrollingList<Item>({ query, items, header, ...props }: Props<Item>) {
  return (
    <VirtualList
      {...useScrollPlace<Item>()}
      {...props}
      data={items}
      ListHeaderComponent={header}
      ListEmptyComponent={<Notice query={query} />}
      refreshing={query.isRefetching}
      onRefresh={() => void query.refetch()}
      // A touch on a row while the keyboard is up presses the row.
      keyboardShouldPersistTaps="handled"
    />
  );
}

/** Says why there are no items. */
function Notice({ query }: { query: UseQueryResult<unknown> }) {
  const { LL } = useI18nContext();
  const { mode } = scheduleListController.useScheduleType();
  const texts = LL.schedule.schedule;
  switch (scheduleListController.useListState(query)) {
    case 'loading':
      return <Spinner size="large" color="$primary" py="$tw10" />;
    case 'failed':
      return (
        <YStack ai="center" pb="$tw5" role="alert">
          <ListEmptyItem height={0} title={LL.home.home.newHome.error()} />
          <Button variant="outlined" onPress={() => void query.refetch()}>
            {LL.common.retry()}
          </Button>
        </YStack>
      );
    case 'not-on-phone':
      return mode === 'daily' ? (
        <ListEmptyItem height={0} title={texts.notOnPhone()} description={texts.notOnPhoneDescription()} />
      ) : (
        <ListEmptyItem
          height={0}
          title={LL.home.home.offline.youAreOffline()}
          description={LL.home.home.offline.youAreOfflineDescription()}
        />
      );
    case 'ready':
      return <ListEmptyItem height={0} title={texts.noResults()} description={texts.noResultDescription()} />;
  }
}
