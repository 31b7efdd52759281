import { useDeferredValue, useMemo, useState } from 'react';

import { type Site } from '@/domain/site';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAllSiteQuery } from '@/services/look-ups/sites';
import { Button, ListEmptyItem, Sheet, Spinner, VirtualList, YStack } from '@/ui';

import { FilterOption, type Ticks } from './filter-row';

const matches = ({ name, address, locationName }: Site, search: string) =>
  [name, address, locationName].join(' ').toLowerCase().includes(search);

/** Every site of the organisation, to be ticked. */
export function SiteOptions({ ticks }: { ticks: Ticks }) {
  const { LL } = useI18nContext();
  const { data: all, isLoading, isRefetching, refetch } = useAllSiteQuery();
  const [text, setText] = useState('');
  const search = useDeferredValue(text.toLowerCase());
  const sites = useMemo(() => all?.filter((site) => matches(site, search)), [all, search]);

  if (isLoading) return <Spinner size="large" color="$primary" f={1} />;
  if (!sites) {
    return (
      <YStack f={1} ai="center" role="alert">
        <ListEmptyItem height={0} title={LL.home.home.newHome.error()} />
        <Button variant="outlined" onPress={() => void refetch()}>
          {LL.common.retry()}
        </Button>
      </YStack>
    );
  }
  return (
    <YStack f={1} gap="$tw2">
      <Sheet.SearchBar search={text} onSearch={setText} placeholder={LL.schedule.filter.filter.searchForSiteName()} />
      <VirtualList
        data={sites}
        extraData={ticks.selectedId}
        keyExtractor={({ siteID }) => siteID}
        renderItem={({ item: { siteID, name, address } }) => (
          <FilterOption id={siteID} title={name} description={address || name} ticks={ticks} />
        )}
        refreshing={isRefetching}
        onRefresh={() => void refetch()}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          <ListEmptyItem
            height={0}
            title={LL.schedule.schedule.noResults()}
            description={LL.schedule.schedule.noResultDescription()}
          />
        }
      />
    </YStack>
  );
}
