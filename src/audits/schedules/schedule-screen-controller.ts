import { useMemo } from 'react';

import { type Dayjs, dayjs } from '@/domain/dates';
import { ScheduleDetailTypes } from '@/domain/schedule-types';
import { type Query } from '@/services/navigation/href';
import { createParamAtom } from '@/services/navigation/screen-params';
import { useRouter } from '@/services/navigation/use-router';

import { useToday } from './use-today';

export const ScheduleTabType = {
  DAILY: 'daily',
  ACTIVE_PERIOD: 'active-period',
} as const;
export type ScheduleTabType = (typeof ScheduleTabType)[keyof typeof ScheduleTabType];

/** The state of a schedule screen, as its address holds it. */
export interface ScheduleScreenParams {
  /** "YYYY-MM-DD"; nothing means today. */
  date?: string;
  search?: string;
  /** An `ActiveScheduleViewByEnum`. */
  viewBy?: string;
  siteIds?: string[];
  /** One status alone stays a text. */
  statuses?: string | string[];
  sortFields?: string;
  sortDirections?: string;
  types?: ScheduleDetailTypes[];
  /** Audit types, in spite of its name. */
  scheduleType?: string[];
}

type Raw = string | string[] | undefined;

const params = createParamAtom();
const { useParam, useParams: useRouteParams, useUpdateParams } = params;

const asText = (raw: Raw) => (Array.isArray(raw) ? raw[0] : raw) || undefined;
const asList = (raw: Raw) => (typeof raw === 'string' ? [raw] : raw);

const isReportType = (value: unknown): value is ScheduleDetailTypes =>
  Object.values<unknown>(ScheduleDetailTypes).includes(value);

/** One unknown type among them, and there is no filter at all. */
function asReportTypes(raw: Raw) {
  const types = asList(raw);
  return types?.every(isReportType) ? types : undefined;
}

function asDay(raw: Raw) {
  const text = asText(raw);
  return dayjs(text, 'YYYY-MM-DD', true).isValid() ? text : undefined;
}

/** The start of the chosen day; of today while none is chosen. */
function useDateParam() {
  const [chosen, setDate] = useParam('date', { parse: asDay });
  const today = useToday();
  const day = chosen ?? today;
  return [useMemo<Dayjs>(() => dayjs(day), [day]), setDate] as const;
}

/** What the address of the calling screen asks for. The record changes only with its content. */
function useParams(): { params: ScheduleScreenParams; setParams: (params: Query) => void } {
  const { params: raw, setParams } = useRouteParams();
  const text = JSON.stringify({
    viewBy: asText(raw.viewBy),
    date: asDay(raw.date),
    search: asText(raw.search),
    siteIds: asList(raw.siteIds),
    statuses: raw.statuses,
    sortFields: asText(raw.sortFields),
    sortDirections: asText(raw.sortDirections),
    types: asReportTypes(raw.types),
    scheduleType: asList(raw.scheduleType),
  } satisfies ScheduleScreenParams);
  return useMemo(() => ({ params: JSON.parse(text), setParams }), [text, setParams]);
}

/** Each gives the value and its setter, which writes into the address of the calling screen. */
export const scheduleScreenController = {
  params,
  useParams,
  useDateParam,
  useSearchParam: () => useParam('search', { initial: '', parse: (raw) => asText(raw) ?? '' }),
  useStatusParam: () => useParam('statuses'),
  useSiteParam: () => useParam('siteIds', { parse: asList }),
  useReportTypeParam: () => useParam('types', { parse: asReportTypes }),
  useScheduleTypeParam: () => useParam('scheduleType', { parse: asList }),
  isReportType,
};

export const {
  useDateParam: useDateParamController,
  useSearchParam: useSearchParamController,
  useStatusParam: useStatusParamController,
  useSiteParam: useSiteParamController,
} = scheduleScreenController;

export const useScheduleParam = useParam;
export const useUpdateScheduleParams = useUpdateParams;

/** Every parameter of the calling screen, as its address has it. */
export const useScheduleParams = () => ({ params: useRouteParams().params });

/** Another tab begins anew: day, search, grouping, filters and sort go. */
export function useScheduleTabController() {
  const [tab] = useParam<string>('tab', { initial: ScheduleTabType.DAILY });
  // Anyone can write an address.
  const activeTab = tab === ScheduleTabType.ACTIVE_PERIOD ? tab : ScheduleTabType.DAILY;
  const { replace } = useRouter();
  const setActiveTab = (tab: ScheduleTabType) => replace({ pathname: '/home/schedule', query: { tab } });
  return { activeTab, setActiveTab };
}
