/*
 * Draws the screen of submitted reports: a search bar, date and grouping choices, and the list
 * itself. The controls hand nothing to each other. Each reads the address through useReportParams
 * and writes its change back there, and the screen then passes the newly read params down to the
 * list.
 */
import { useAtomValue } from 'jotai';

import { dayjs } from '@/domain/dates';
import { ChipRow } from '@/features/filtering/chip-row';
import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { useRouter } from '@/services/navigation/use-router';
import { useIsAuditor } from '@/services/users/use-is-auditor';
import { Screen, Separator, Text, XStack, YStack } from '@/ui';

import { ReportGroupedList } from './report-grouped-list';
import { ReportList } from './report-list';
import { datesQuery, type ReportGrouping, useReportParams, useSearchParamController } from './report-params';

/** Submitted reports. What the list shows stands in its address. */
export function ReportHomeScreen() {
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { params } = useReportParams();
  // The flat and the grouped list are different components, so turning grouping on or off mounts a
  // new one. A switch from site to auditor keeps the same component and only gives it new params.
  const List = params.groupBy === 'none' ? ReportList : ReportGroupedList;
  return (
    <Screen mb={bottomHeight}>
      <List
        params={params}
        bar={
          <YStack py="$tw2">
            <ReportSearchBar />
          </YStack>
        }
        title={
          <YStack gap="$tw1" pb="$tw2">
            <ReportDateSelector />
            <ReportGroupBy />
            <Separator />
          </YStack>
        }
      />
    </Screen>
  );
}

function ReportSearchBar() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  // The filter screen starts from all present params. The result of datesQuery is spread last so
  // that it wins: a range of only today replaces both dates with undefined.
  const { params, today } = useReportParams();
  return (
    <ListSearchBar
      param={useSearchParamController()}
      placeholder={LL.common.search()}
      filterID="report-filter-btn"
      openFilter={() => push({ pathname: '/report/filter-option', query: { ...params, ...datesQuery(params, today) } })}
    />
  );
}

/** Ranges that end today. */
function ReportDateSelector() {
  const texts = useI18nContext().LL.report.filter.viewBy;
  const { params, today, setParams } = useReportParams();
  // Gives a day in the same text form as the params, so both can be compared as text. With today
  // at 2026-03-04, daysBefore(7) is 2026-02-25.
  const daysBefore = (days: number) => dayjs(today).subtract(days, 'day').format('YYYY-MM-DD');
  const choices = [
    { value: today, label: texts.today() },
    { value: daysBefore(7), label: texts.last7days() },
    { value: daysBefore(30), label: texts.last30days() },
  ];
  // A chip stands for a start date alone, so none may be marked unless the range also ends today.
  // For 2026-02-25 to 2026-03-01 the value is undefined, although the start could match a chip.
  return (
    <XStack pl="$tw3">
      <ChipRow
        choices={choices}
        value={params.endDate === today ? params.startDate : undefined}
        onPress={(startDate) => setParams(datesQuery({ startDate, endDate: today }, today))}
      />
    </XStack>
  );
}

function ReportGroupBy() {
  const texts = useI18nContext().LL.report.filter.groupBy;
  const { params, setParams } = useReportParams();
  const isAuditor = useIsAuditor();
  const choices: { value: ReportGrouping; label: string }[] = [
    { value: 'none', label: texts.none() },
    { value: 'site', label: texts.location() },
    // Auditors see only their own reports.
    ...(isAuditor ? [] : [{ value: 'auditor' as const, label: texts.auditor() }]),
  ];
  return (
    <XStack role="group" aria-label={texts.groupBy()} ai="center" gap="$tw2" pl="$tw4">
      <Text caption>{texts.groupBy()}</Text>
      <ChipRow choices={choices} value={params.groupBy} onPress={(groupBy) => setParams({ groupBy })} />
    </XStack>
  );
}
