/*
 * Shows the user's sites as cards in two columns, narrowed down by a search text. Each site gets
 * its colour from its place in the whole answer, and only then does the search filter the list.
 * Pressing a card starts loading the site's schedules and opens their screen, which gets the site
 * through the address.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';

import { scheduleListQuery, siteListQuery } from '@/audits/stock/inventory-queries';
import { type SiteSKUSchedule } from '@/audits/stock/inventory-repository';
import { dayjs } from '@/domain/dates';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Screen, SearchBar, Text, View, XStack } from '@/ui';
import { CardBgColor, LocationCardListItem } from '@/ui/tile-card';

const { PURPLE, GREEN, YELLOW, RED, BLUE, ORANGE, LIGHT_GREEN, PINK } = CardBgColor;
/**
 * The order here is the order on the screen. The ninth site starts again with the first colour.
 */
const siteColors = [PURPLE, GREEN, YELLOW, RED, BLUE, ORANGE, LIGHT_GREEN, PINK];

/** The sites where somebody has products to count. */
export function InventoryScreen() {
  const { LL } = useI18nContext();
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const userID = useAuthedUser().data?.userID ?? '';
  const query = useQuery(siteListQuery(userID));
  const { push } = useRouter();
  const [search, setSearch] = useState('');

  const openSite = ({ siteID, siteName, timezone }: SiteSKUSchedule) => {
    // Not awaited, so the screen opens at once while the schedules load into the cache. A prefetch
    // doesn't reject, so no error has to be caught here.
    void queryClient.prefetchQuery(scheduleListQuery({ userID, siteID, timeZone: timezone }));
    // The address says siteId where the site has siteID; useInventoryAddress reads the former, so
    // the spelling has to stay.
    push({ pathname: '/inventory/schedules', query: { siteName, siteId: siteID, timezone } });
  };

  // A site keeps its colour while others are hidden.
  const sites = (query.data ?? []).map((site, place) => ({ site, color: siteColors[place % siteColors.length]! }));
  // Case is ignored, and an empty search keeps each site, since any text includes the empty one.
  // The site at place 9 has colour 9 % 8 = 1, green, and stays green when it is the only one
  // found.
  const found = sites.filter(({ site }) => site.siteName.toLowerCase().includes(search.toLowerCase()));
  return (
    <Screen mb={bottomHeight}>
      <ScrollingList
        query={query}
        state={useListState(query)}
        isSearched={search !== ''}
        subject={search}
        items={found}
        numColumns={2}
        keyExtractor={({ site }) => site.siteID}
        renderItem={({ item: { site, color } }) => (
          <XStack flexGrow={1}>
            <LocationCardListItem
              label={site.siteName}
              count={site.numberOfSchedules}
              color={color}
              onPress={() => openSite(site)}
            />
          </XStack>
        )}
        header={<View h="$tw4" />}
        bar={<SearchBar search={search} onSearch={setSearch} placeholder={LL.inventory.homeSearch()} />}
        title={
          <Text bold px="$tw4" pt="$tw4" pb="$tw2">
            {dayjs().format('D MMM YYYY')} ({LL.schedule.schedule.tab.daily()})
          </Text>
        }
      />
    </Screen>
  );
}
