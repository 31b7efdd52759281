import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useEffect, useEffectEvent } from 'react';

import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { useListState } from '@/services/query/list-state';
import { Circle, color, ListFailedItem, Spinner, Text, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { type ReportListProps } from './report-list';
import { ReportListItem } from './report-list-item';
import {
  type GroupedReportGroup,
  reportKey,
  type ReportSummaryLite,
  useGroupedDataQuery,
  useGroupedQuery,
  useOpenGroup,
} from './report-queries';
import { useOpenReport } from './use-open-report';

type Entry =
  | { type: 'header'; group: GroupedReportGroup; isOpen: boolean }
  | { type: 'report'; report: ReportSummaryLite }
  | { type: 'footer'; group: GroupedReportGroup; shown: number };

function entryKey(entry: Entry): string {
  return entry.type === 'report' ? reportKey(entry.report) : `${entry.type} ${entry.group.groupId}`;
}

/** The reports by site or by auditor. One group at a time shows its own. */
export function ReportGroupedList({ params, ...tops }: ReportListProps) {
  const { LL } = useI18nContext();
  const groups = useGroupedQuery(params);
  useFreshRows(groups);
  const { openGroup, toggleGroup } = useOpenGroup(params);
  const rows = useGroupedDataQuery(params, openGroup);
  const open = useOpenReport();
  const { query, restart } = groups;

  const entries = (query.data ?? []).flatMap((group): Entry[] => {
    if (group.groupId !== openGroup) return [{ type: 'header', group, isOpen: false }];
    // The group brings its first reports along.
    const reports = rows.data ?? group.data ?? [];
    return [
      { type: 'header', group, isOpen: true },
      ...reports.map((report): Entry => ({ type: 'report', report })),
      { type: 'footer', group, shown: reports.length },
    ];
  });
  return (
    <ScrollingList
      {...tops}
      header={<></>}
      items={entries}
      query={{ isRefetching: query.isRefetching, refetch: restart }}
      state={useListState(query)}
      loadingText={LL.report.filter.general.plsWait()}
      isSearched={params.search !== ''}
      subject={JSON.stringify(params)}
      keyExtractor={entryKey}
      getItemType={({ type }) => type}
      extraData={rows}
      renderItem={({ item }) => {
        switch (item.type) {
          case 'header':
            return <SectionHeader {...item} onPress={() => toggleGroup(item.group.groupId)} />;
          case 'report':
            return <ReportListItem report={item.report} onDownload={open} />;
          case 'footer':
            return <SectionFooter {...item} rows={rows} />;
        }
      }}
      onEndReachedThreshold={0.8}
      onEndReached={() => void loadMore(query)}
      ListFooterComponent={<NextPage query={query} />}
    />
  );
}

type HeaderProps = { group: GroupedReportGroup; isOpen: boolean; onPress: () => void };

/** Its texts and those of the footer are English in every language. */
function SectionHeader({ group: { title, dataLength = 0 }, isOpen, onPress }: HeaderProps) {
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <Pressable
      px="$tw4"
      py="$tw3"
      gap="$tw3"
      borderBottomWidth={1}
      boc="$neutralGray200"
      bg={isOpen ? '$primary50' : '$shade0'}
      hoverStyle={{ backgroundColor: '$backgroundHover' }}
      pressStyle={{ backgroundColor: '$primary100' }}
      aria-expanded={isOpen}
      onPress={onPress}
    >
      <YStack f={1} ai="flex-start">
        <Text bold numberOfLines={2}>
          {title}
        </Text>
        <Text caption color="$neutralGray700">
          Total Report: {dataLength}
        </Text>
      </YStack>
      <Circle size={28} bg="$neutralGray200">
        <Chevron size={18} color={color.neutralGray800} />
      </Circle>
    </Pressable>
  );
}

type FooterProps = { group: GroupedReportGroup; shown: number; rows: ReturnType<typeof useGroupedDataQuery> };

/** The list draws it only near the view, and then the next reports are due. */
function SectionFooter({ group: { groupId, dataLength = 0 }, shown, rows }: FooterProps) {
  const { hasNextPage, isFetching, isFetchNextPageError, isError, refetch, fetchNextPage } = rows;
  const load = useEffectEvent(() => void loadMore(rows));
  useEffect(() => load(), [groupId, hasNextPage, isFetching]);

  if (isError && !isFetching) {
    return <ListFailedItem onRetry={() => void (isFetchNextPageError ? fetchNextPage() : refetch())} />;
  }
  const isLoading = isFetching || hasNextPage;
  return (
    <YStack ai="center" py="$tw4" borderBottomWidth={1} boc="$neutralGray200" role="status">
      <XStack ai="center" gap="$tw2">
        {isLoading && <Spinner color="$primary" />}
        <Text bold>{isLoading ? 'Loading more...' : dataLength ? 'No more reports' : 'No report found'}</Text>
      </XStack>
      {dataLength > 0 && (
        <Text caption gray>
          Showing {shown} of {dataLength} reports
        </Text>
      )}
    </YStack>
  );
}
