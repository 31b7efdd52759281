/*
 * Shows the schedules of one site as a searchable list, where a press opens a sheet with the
 * possible actions. The outer component chooses between the offline page and the list, so the
 * query is used only while there is a connection. Site and time zone come from the screen's
 * address, the user ID from the signed-in user. The fetched schedules feed the list, the sheet and
 * the notices about audits left behind.
 */
import { useState } from 'react';

import { scheduleListQuery } from '@/audits/stock/inventory-queries';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { NotAvailableOfflinePage } from '@/features/home/not-available-offline-page';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Screen, ScreenHeader, SearchBar, View } from '@/ui';

import { LeftBehindAudits } from './left-behind-audits';
import { ScheduleItemSheet } from './schedule-item-sheet';
import { ScheduleListItem } from './schedule-list-item';

/** The stock audits of one site. */
export function InventorySchedulesScreen() {
  // Either sign is enough for the offline page. `Schedules` is unmounted then, so the search text
  // and the pressed schedule start empty when it comes back.
  const { isOffline, hasInternetConnection } = useConnectivity();
  return <Screen>{isOffline || !hasInternetConnection ? <NotAvailableOfflinePage /> : <Schedules />}</Screen>;
}

function Schedules() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { siteId: siteID, siteName, timezone } = useInventoryAddress();
  const userID = useAuthedUser().data?.userID ?? '';
  // An empty time zone is passed on as undefined, not as an empty string.
  const query = useQuery(scheduleListQuery({ userID, siteID, timeZone: timezone || undefined }));
  const [search, setSearch] = useState('');
  // Kept apart from whether the sheet is open: closing leaves the ID, so the sheet still has a
  // schedule to draw while it goes. Keeping the ID and not the schedule lets a refetched list
  // reach the open sheet.
  const [pressedID, setPressedID] = useState('');
  const [isSheetOpen, setIsSheetOpen] = useState(false);

  // The empty list only bridges the time until data arrive. `LeftBehindAudits` waits for the real
  // data instead, since with no schedules it would take audits that can still be continued for
  // left behind.
  const schedules = query.data ?? [];
  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.common.schedules()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollingList
        query={query}
        state={useListState(query)}
        isSearched={search !== ''}
        subject={search}
        items={schedules.filter(({ name }) => name.toLowerCase().includes(search.toLowerCase()))}
        keyExtractor={({ scheduleID }) => scheduleID}
        renderItem={({ item }) => (
          <ScheduleListItem
            schedule={item}
            onPress={() => {
              setPressedID(item.scheduleID);
              setIsSheetOpen(true);
            }}
          />
        )}
        header={<View />}
        bar={
          <View pb="$tw2">
            <SearchBar search={search} onSearch={setSearch} placeholder={LL.inventory.schedules.scheduleSearch()} />
          </View>
        }
      />
      {query.data && <LeftBehindAudits schedules={query.data} />}
      <ScheduleItemSheet
        schedule={schedules.find(({ scheduleID }) => scheduleID === pressedID)}
        siteID={siteID}
        siteName={siteName}
        isOpen={isSheetOpen}
        onClose={() => setIsSheetOpen(false)}
      />
    </>
  );
}
