/*
 * Shows the audits of a day under a header that is named after the filter in the route. The list
 * gets the calendar as its header and the search as its bar, while the title is worked out apart
 * from it, from the parameters and the groups of the day.
 */
import { useSiteParamController, useStatusParamController } from '@/audits/schedules/schedule-screen-controller';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Screen, ScreenHeader, Separator, YStack } from '@/ui';

import { DailyScheduleList } from './daily-schedule-list';
import { ScheduleCalendar } from './schedule-calendar';
import { ScheduleSearchBar } from './schedule-search-bar';
import { ScheduleStartReport } from './start-audit/schedule-start-report';
import { useGroupsOfDay } from './view-by';

/** The audits of one group, or those that the filter lets through. */
export function ScheduleFilteredScreen() {
  return (
    <Screen>
      <ScheduleFilteredHeader />
      <DailyScheduleList header={<ScheduleCalendar />} bar={<SearchAndLine />} />
      <ScheduleStartReport />
    </Screen>
  );
}

function SearchAndLine() {
  return (
    <YStack gap="$tw2">
      <ScheduleSearchBar />
      <Separator />
    </YStack>
  );
}

function ScheduleFilteredHeader() {
  const { back } = useRouter();
  return (
    <ScreenHeader>
      <ScreenHeader.BackButton onPress={back} />
      <ScreenHeader.Title numberOfLines={1} px="$tw12">
        {useTitle()}
      </ScreenHeader.Title>
    </ScreenHeader>
  );
}

/** One status or one site names the list. */
function useTitle(): string {
  const { LL } = useI18nContext();
  // The parameter may be one value, a list or absent. Wrapping and flattening makes a list of
  // each: `'overdue'` gives `['overdue']`, and absent gives `[]`.
  const statuses = [useStatusParamController()[0] ?? []].flat();
  const sites = useSiteParamController()[0] ?? [];
  const groups = useGroupsOfDay();

  if (statuses.length === 1) return textForCode(LL.schedule.status, statuses[0]);
  // Reached only without a single status, which wins. The site's name is known from the rows
  // alone: before the groups are there the general title shows, and if no row is of this site the
  // title is empty.
  if (sites.length === 1 && groups) {
    const rows = Object.values(groups).flat();
    return rows.find(({ siteID }) => siteID === sites[0])?.siteName ?? '';
  }
  return LL.common.schedules();
}
