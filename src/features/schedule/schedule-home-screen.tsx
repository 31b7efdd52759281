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
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { activeTab } = useScheduleTabController();
  return (
    <Screen mb={bottomHeight}>
      {activeTab === ScheduleTabType.ACTIVE_PERIOD ? (
        <ActivePeriodScheduleList header={<ActivePeriodHeader />} />
      ) : (
        <DailyScheduleList header={<DailyHeader />} />
      )}
      <ScheduleStartReport />
    </Screen>
  );
}

function PeriodAndTabs() {
  return (
    <>
      <ScheduleCompletionRate />
      <YStack px="$tw4">
        <ScheduleTabs />
      </YStack>
    </>
  );
}

function ActivePeriodHeader() {
  return (
    <YStack gap="$tw3" pb="$tw2">
      <PeriodAndTabs />
      <ScheduleSearchBar />
    </YStack>
  );
}

function DailyHeader() {
  return (
    <YStack gap="$tw2">
      <PeriodAndTabs />
      <ScheduleCalendar />
      <ScheduleSearchBar />
      <ListHeader />
      <ScheduleViewBy />
      <Separator />
    </YStack>
  );
}
