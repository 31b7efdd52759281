import { useAtom } from 'jotai';

import { reportQueryKey } from '@/audits/reports/report-query-key';
import { reportRepository } from '@/audits/reports/report-repository';
import { dataOf } from '@/services/api/data-of';
import { queryClient } from '@/services/query/query-client';
import { eachOnce, getNextPage, type Page, usePagedQuery } from '@/services/query/use-paged-query';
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
  /** The id of the site or the auditor. */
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

const toRequest = ({ search, ...params }: Partial<ReportParams>, page: number) => ({
  ...params,
  search: search || undefined,
  page,
  limit: 15,
});

const joinReports = eachOnce(({ docs }: Page<ReportSummaryLite[]>) => docs ?? [], reportKey);

/** The reports of a list without groups. */
export function useReportQuery({ groupBy: _, ...params }: ReportParams) {
  return usePagedQuery({
    queryKey: reportQueryKey.GET_REPORT_LIST(params),
    async fetchPage(page) {
      const query = { ...toRequest(params, page), sortBy: 'scheduleDate' };
      return dataOf(await reportRepository.getReportList<Page<ReportSummaryLite[]>>(query)) ?? {};
    },
    getNextPage,
    join: joinReports,
  });
}

async function fetchGroups(params: ReportParams, page: number, dataPage?: number): Promise<GroupPage> {
  const query = { ...toRequest(params, page), dataPage, sortBy: 'date' };
  const data = await reportRepository.getGroupedReport<GroupPage>(query);
  if (!data) throw new Error('No data found');
  return data;
}

const joinGroups = eachOnce(
  ({ docs }: GroupPage) => Object.values(docs ?? {}),
  ({ groupId }) => groupId,
);

/** The groups of a list, each with its first reports. */
export function useGroupedQuery(params: ReportParams) {
  const queryKey = reportQueryKey.GET_GROUPED_REPORT(params);
  const list = usePagedQuery({
    queryKey,
    fetchPage: (page) => fetchGroups(params, page),
    getNextPage,
    join: joinGroups,
  });
  return {
    ...list,
    /** The rows of the open group, too. All that was loaded stays. */
    async restart() {
      await queryClient.invalidateQueries({ queryKey: ['reports', 'grouped'] });
      return { error: queryClient.getQueryState(queryKey)?.error ?? null };
    },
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

const joinReportsOfGroup = eachOnce(({ data }: Partial<GroupedReportGroup>) => data ?? [], reportKey);

/** The reports of one group. */
export function useGroupedDataQuery(params: ReportParams, groupId: string | undefined) {
  const ids = groupId === undefined ? [] : [groupId];
  const ofGroup = { ...params, ...(params.groupBy === 'site' ? { sites: ids } : { auditors: ids }) };
  const { query } = usePagedQuery({
    queryKey: reportQueryKey.GET_GROUPED_REPORT_DATA(ofGroup),
    async fetchPage(page): Promise<Partial<GroupedReportGroup>> {
      const { docs } = await fetchGroups(ofGroup, 1, page);
      return docs?.[groupId ?? ''] ?? {};
    },
    getNextPage: ({ dataPage = 0, dataLength = 0, dataLimit = 0 }) =>
      dataPage * dataLimit > 0 && dataPage * dataLimit < dataLength ? dataPage + 1 : undefined,
    join: joinReportsOfGroup,
    enabled: groupId !== undefined,
    // The group's footer shows them, and the list draws it later: by then a failure must be known there.
    notifyOnChangeProps: 'all',
  });
  return query;
}
