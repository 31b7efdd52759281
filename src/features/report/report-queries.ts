import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { useAtom } from 'jotai';

import { reportQueryKey } from '@/audits/reports/report-query-key';
import { reportRepository } from '@/audits/reports/report-repository';
import { getNextPage, hasOnePage, type Page } from '@/services/query/paged-list';
import { queryClient } from '@/services/query/query-client';
import { restartPages } from '@/services/query/restart-pages';
import { personalCell } from '@/services/stores/personal-cell';

import { type ReportParams } from './report-params';

/** A submitted report. */
export interface ReportSummaryLite {
  /** As people read it. */
  scheduledDate?: string;
  isAdhoc?: boolean;
  questionnaireName?: string;
  siteName?: string;
  flagCount?: { green?: number; yellow?: number; red?: number };
  scoreTotal?: number;
  submittedAt?: string;
  /** Missing until the server has made its file. */
  downloadUrl?: string;
}

export interface GroupedReportGroup {
  /** Of the site or the auditor. */
  groupId: string;
  title?: string;
  /** The first ones. */
  data?: ReportSummaryLite[];
  /** How many there are. */
  dataLength?: number;
  /** How many come at once. */
  dataLimit?: number;
  /** Counted from 1. */
  dataPage?: number;
}

type GroupPage = Page<Record<string, GroupedReportGroup>>;

/** A row has no id. Its address changes with each fetch, so it is known by when and where it was submitted. */
export const reportKey = ({ submittedAt, siteName, questionnaireName, scheduledDate }: ReportSummaryLite) =>
  [submittedAt, siteName, questionnaireName, scheduledDate].join(' ');

/** While people page, new reports push old ones to the next page. */
const eachOnce = (rows: ReportSummaryLite[]) => [...new Map(rows.map((row) => [reportKey(row), row])).values()];

const toRequest = ({ search, ...params }: Partial<ReportParams>, page: number) => ({
  ...params,
  search: search || undefined,
  page,
  limit: 15,
});

const selectRows = ({ pages }: InfiniteData<Page<ReportSummaryLite[]>>) =>
  eachOnce(pages.flatMap(({ docs }) => docs ?? []));

/** The reports of a list without groups, as far as they are loaded. */
export function useReportQuery({ groupBy: _, ...params }: ReportParams) {
  const queryKey = reportQueryKey.GET_REPORT_LIST(params);
  const query = useInfiniteQuery({
    queryKey,
    async queryFn({ pageParam }) {
      const query = { ...toRequest(params, pageParam), sortBy: 'scheduleDate' };
      const { data } = await reportRepository.getReportList<Page<ReportSummaryLite[]>>(query);
      return data?.data ?? {};
    },
    initialPageParam: 1,
    getNextPageParam: getNextPage,
    select: selectRows,
    staleTime: Infinity,
  });
  return { query, restart: () => restartPages(queryKey), hasOnePage: () => hasOnePage(queryKey) };
}

async function fetchGroups(params: ReportParams, page: number, dataPage?: number): Promise<GroupPage> {
  const query = { ...toRequest(params, page), dataPage, sortBy: 'date' };
  const { data } = await reportRepository.getGroupedReport<GroupPage>(query);
  if (!data) throw new Error('No data found');
  return data;
}

const selectGroups = ({ pages }: InfiniteData<GroupPage>) => {
  const groups = pages.flatMap(({ docs }) => Object.values(docs ?? {}));
  return [...new Map(groups.map((group) => [group.groupId, group])).values()];
};

/** The groups of a list, each with its first reports. */
export function useGroupedQuery(params: ReportParams) {
  const queryKey = reportQueryKey.GET_GROUPED_REPORT(params);
  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) => fetchGroups(params, pageParam),
    initialPageParam: 1,
    getNextPageParam: getNextPage,
    select: selectGroups,
    staleTime: Infinity,
  });
  return {
    query,
    /** The rows of the open group, too. All that was loaded stays. */
    async restart() {
      await queryClient.invalidateQueries({ queryKey: ['reports', 'grouped'] });
      return { error: queryClient.getQueryState(queryKey)?.error ?? null };
    },
    hasOnePage: () => hasOnePage(queryKey),
  };
}

/** An id is that of a site or of an auditor, so it belongs to its grouping. */
const openGroupAtom = personalCell<Pick<ReportParams, 'groupBy'> & { groupId?: string }>({ groupBy: 'none' });

/** One group at most is open. It stays open when the person comes back. */
export function useOpenGroup({ groupBy }: ReportParams) {
  const [open, setOpen] = useAtom(openGroupAtom);
  const openGroup = open.groupBy === groupBy ? open.groupId : undefined;
  return {
    openGroup,
    toggleGroup: (groupId: string) => setOpen({ groupBy, groupId: groupId === openGroup ? undefined : groupId }),
  };
}

/** The reports of one group, as far as they are loaded. */
export function useGroupedDataQuery(params: ReportParams, groupId: string | undefined) {
  const ids = groupId === undefined ? [] : [groupId];
  const ofGroup = { ...params, ...(params.groupBy === 'site' ? { sites: ids } : { auditors: ids }) };
  return useInfiniteQuery({
    queryKey: reportQueryKey.GET_GROUPED_REPORT_DATA(ofGroup),
    async queryFn({ pageParam }) {
      const { docs } = await fetchGroups(ofGroup, 1, pageParam);
      return docs?.[groupId ?? ''] ?? {};
    },
    initialPageParam: 1,
    getNextPageParam: ({ dataPage = 0, dataLength = 0, dataLimit = 0 }: Partial<GroupedReportGroup>) =>
      dataPage * dataLimit > 0 && dataPage * dataLimit < dataLength ? dataPage + 1 : undefined,
    select: selectGroupRows,
    staleTime: Infinity,
    enabled: groupId !== undefined,
    // The group's footer shows them, and the list draws it later: by then a failure must be known there.
    notifyOnChangeProps: 'all',
  });
}

const selectGroupRows = ({ pages }: InfiniteData<Partial<GroupedReportGroup>>) =>
  eachOnce(pages.flatMap(({ data }) => data ?? []));
