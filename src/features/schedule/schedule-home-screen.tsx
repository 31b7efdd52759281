/*
 * Puts the schedule home together from two lists, of which the active tab shows one. Both carry
 * the progress and the tabs in their header and the search in their bar. The daily list adds the
 * calendar, the choice of groups and a title of its own.
 */
import { useAtomValue } from 'jotai';

import { ScheduleTabType, useScheduleTabController } from '@/audits/schedules/schedule-screen-controller';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { Screen, Separator, YStack } from '@/ui';

import { ActivePeriodScheduleList } from './active-period-schedule-list';
import { DailyScheduleList } from './daily-schedule-list';
import { ListHeader } from './list-header';
import { ScheduleCalendar } from './schedule-calendar';
import { ScheduleCompletionRate } from './schedule-completion-rate';
import { ScheduleSearchBar } from './schedule-search-bar';
import { ScheduleTabs } from './schedule-tabs';
import { ScheduleViewBy } from './schedule-view-by';
import { ScheduleStartReport } from './start-audit/schedule-start-report';

/** What is due on a day or in the present period, and how much of it is done. */
export function ScheduleHomeScreen() {
  // Becomes the bottom margin, which keeps the content clear of the navigation bar.
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { activeTab } = useScheduleTabController();
  return (
    <Screen mb={bottomHeight}>
      {activeTab === ScheduleTabType.ACTIVE_PERIOD ? (
        <ActivePeriodScheduleList header={<PeriodAndTabs />} bar={<SearchAndGroups />} />
      ) : (
        <DailyScheduleList
          header={
            <>
              <PeriodAndTabs />
              <ScheduleCalendar />
            </>
          }
          bar={<SearchAndGroups isGrouped />}
          title={<ListHeader />}
        />
      )}
      <ScheduleStartReport />
    </Screen>
  );
}

/**
 * Belongs to the header of either list. A change of tab swaps the list and mounts these parts
 * anew, so state kept inside them would be lost.
 */
function PeriodAndTabs() {
  return (
    <>
      <ScheduleCompletionRate />
      <YStack px="$tw4" pt="$tw2">
        <ScheduleTabs />
      </YStack>
    </>
  );
}

/** With `isGrouped` the person chooses the groups. */
function SearchAndGroups({ isGrouped = false }) {
  // False unless given, so the list of the active period, which leaves it out, offers no grouping.
  return (
    <YStack gap="$tw1" pt="$tw2">
      <ScheduleSearchBar />
      {isGrouped && <ScheduleViewBy />}
      <Separator />
    </YStack>
  );
}
