import { useMemo } from 'react';

import { useToday } from '@/audits/schedules/use-today';
import { dayjs } from '@/domain/dates';
import { type Query } from '@/services/navigation/href';
import { createParamAtom } from '@/services/navigation/screen-params';

export type ReportGrouping = 'none' | 'site' | 'auditor';

/** What the report list shows. */
export interface ReportParams {
  /** Days, "YYYY-MM-DD". */
  startDate: string;
  endDate: string;
  search: string;
  groupBy: ReportGrouping;
  /** By date. */
  sortType: 'asc' | 'desc';
  /** Ids; none limits nothing. */
  sites: string[];
  auditors: string[];
}

const isDay = (text: string | undefined) => dayjs(text, 'YYYY-MM-DD', true).isValid();

/** Reads an address that anybody may have written. A list of one may have become a text. */
export function readReportParams(raw: Record<string, string | string[] | undefined>, today: string): ReportParams {
  const list = (name: string) => [raw[name] ?? []].flat().filter(Boolean);
  const start = list('startDate').find(isDay);
  const end = list('endDate').find(isDay);
  const [groupBy] = list('groupBy');
  return {
    startDate: start ?? end ?? today,
    endDate: end ?? start ?? today,
    search: list('search')[0] ?? '',
    groupBy: groupBy === 'site' || groupBy === 'auditor' ? groupBy : 'none',
    sortType: list('sortType')[0] === 'asc' ? 'asc' : 'desc',
    sites: list('sites'),
    auditors: list('auditors'),
  };
}

/** For an address. Today has no dates there: a list that stays open overnight goes on with the next day. */
export const datesQuery = ({ startDate, endDate }: Pick<ReportParams, 'startDate' | 'endDate'>, today: string) =>
  startDate === today && endDate === today ? { startDate: undefined, endDate: undefined } : { startDate, endDate };

const { useParams, useParam } = createParamAtom();

/** What the address of the calling screen asks for. The setter writes into it. */
export function useReportParams() {
  const { params: raw, setParams } = useParams();
  const today = useToday();
  const text = JSON.stringify(readReportParams(raw, today));
  return useMemo(() => {
    const params: ReportParams = JSON.parse(text);
    return { params, today, setParams: (changes: Query) => setParams(changes) };
  }, [text, today, setParams]);
}

export const useSearchParamController = () =>
  useParam('search', { initial: '', parse: (raw) => [raw].flat()[0] ?? '' });
