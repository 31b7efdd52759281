/*
 * Shows the reports as one flat list that grows page by page. The params select the query, its
 * joined pages become the rows, and both the end of the list and the footer work on that same
 * query. A press on a row's button goes to the function from useOpenReport.
 */
import { type ReactElement } from 'react';

import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { useListState } from '@/services/query/list-state';

import { ReportListItem } from './report-list-item';
import { type ReportParams } from './report-params';
import { reportKey, useReportQuery } from './report-queries';
import { useOpenReport } from './use-open-report';

export interface ReportListProps {
  params: ReportParams;
  /** Stays in view. */
  bar: ReactElement;
  /** Scrolls away with the reports. */
  title: ReactElement;
}

export function ReportList({ params, ...tops }: ReportListProps) {
  const { LL } = useI18nContext();
  const reports = useReportQuery(params);
  useFreshRows(reports);
  const open = useOpenReport();
  // ScrollingList gets restart under the name refetch, in place of the query's own. The subject is
  // text, so a new params object with equal content is still the same subject. Rows are keyed by
  // reportKey, which also joins the pages.
  const { query, restart } = reports;
  return (
    <ScrollingList
      {...tops}
      header={<></>}
      items={query.data ?? []}
      query={{ isRefetching: query.isRefetching, refetch: restart }}
      state={useListState(query)}
      loadingText={LL.report.filter.general.plsWait()}
      isSearched={params.search !== ''}
      subject={JSON.stringify(params)}
      keyExtractor={reportKey}
      renderItem={({ item }) => <ReportListItem report={item} onDownload={open} />}
      onEndReachedThreshold={0.8}
      onEndReached={() => void loadMore(query)}
      ListFooterComponent={<NextPage query={query} />}
    />
  );
}
