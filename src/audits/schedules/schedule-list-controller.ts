import { type UseQueryResult } from '@tanstack/react-query';
import { atom, useAtom, useAtomValue } from 'jotai';
import { startTransition, useCallback, useMemo } from 'react';

import { dayjs } from '@/domain/dates';
import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import { ActiveScheduleViewByEnum, ScheduleDetailTypes } from '@/domain/schedule-types';
import { connectivityStateRepository, enableOfflineModeAtom } from '@/services/connectivity/connectivity-state';
import { organizationSettingsController } from '@/services/organization/organization-settings';
import { useListState } from '@/services/query/list-state';
import { queryOptions, useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';

import { generateSection } from './active-period-section';
import { organizationSettingsService } from './organization-settings-service';
import { NotOnPhoneError } from './schedule-offline-repository';
import { scheduleQueryKey } from './schedule-query-key';
import { type ScheduleQueryParams } from './schedule-repository';
import { scheduleScreenController, ScheduleTabType, useScheduleTabController } from './schedule-screen-controller';
import { scheduleUsecase } from './schedule-usecase';
import { useToday } from './use-today';

/** By the `date` of a day: whether its section of the active period is open. */
const activePeriodSectionOpenAtom = atom<Record<string, boolean>>({});

function setSectionOpen(day: string, isOpen: boolean) {
  startTransition(() => rootStateStore.set(activePeriodSectionOpenAtom, (open) => ({ ...open, [day]: isOpen })));
}

// What the phone answered in offline mode is old once the server can be asked, whether or not a screen shows it now.
rootStateStore.sub(enableOfflineModeAtom, () => void askAnew());

async function askAnew() {
  const days = { queryKey: scheduleQueryKey.ALL_DAILY };
  // A first question that isn't answered yet would go on, and the phone's "not here" count as what the server says.
  await queryClient.cancelQueries(days);
  await queryClient.invalidateQueries(days);
}

/** The server may take long to answer, or never do. */
function showWorkOfPhone() {
  for (const { queryKey } of queryClient.getQueryCache().findAll({ queryKey: scheduleQueryKey.ALL_DAILY })) {
    const expected = scheduleUsecase.getExpectedSchedule(queryKey.at(-1) as ScheduleQueryParams);
    // The list is no newer than before for that.
    const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
    if (expected) queryClient.setQueryData(queryKey, expected, { updatedAt });
  }
  for (const { queryKey, state } of queryClient.getQueryCache().findAll({ queryKey: scheduleQueryKey.ALL_PERIODS })) {
    const write = (shown?: ActiveScheduleDetails) =>
      shown && scheduleUsecase.withWorkOfPhone(shown, queryKey.at(-1) as ScheduleQueryParams);
    queryClient.setQueryData(queryKey, write, { updatedAt: state.dataUpdatedAt });
  }
}

const useScheduleType = () => ({
  mode: useScheduleTabController().activeTab === ScheduleTabType.DAILY ? ('daily' as const) : ('activePeriod' as const),
});

/** What the list of the chosen day asks for. */
function useParams(): ScheduleQueryParams {
  const { params } = scheduleScreenController.useParams();
  const today = useToday();
  return useMemo(() => {
    const { date = today, viewBy, ...others } = params;
    // The ungrouped day is one query, whether it was never grouped or is no longer.
    const grouping = viewBy === ActiveScheduleViewByEnum.NONE ? undefined : viewBy;
    return { ...others, viewBy: grouping, startDate: date, endDate: date };
  }, [params, today]);
}

/** What the list of the audits that run today asks for. */
function useActivePeriodParams(): ScheduleQueryParams {
  const { params } = scheduleScreenController.useParams();
  const today = useToday();
  return useMemo(
    () => ({ ...params, startDate: today, endDate: today, types: [ScheduleDetailTypes.SCHEDULED] }),
    [params, today],
  );
}

/** In milliseconds; false while the organisation's settings aren't known. */
function useRefetchInterval(): number | false {
  const features = organizationSettingsController.useFeaturesQuery().data?.features;
  return features ? organizationSettingsService.getScheduleUpdateInterval(features) : false;
}

function useDailyOptions() {
  const params = useParams();
  return queryOptions({
    queryKey: scheduleQueryKey.DAILY_SCHEDULES(params),
    // The flag as it is when the fetch begins: that of the last drawing may be older.
    queryFn: () => scheduleUsecase.getActiveSchedule(params, connectivityStateRepository.getEnabledOfflineMode()),
    networkMode: 'always',
    // With one bar of signal a reply takes long, or never comes.
    initialData: () => scheduleUsecase.getExpectedSchedule(params),
    initialDataUpdatedAt: 0,
    refetchInterval: useRefetchInterval(),
    enabled: useScheduleType().mode === 'daily',
  });
}

/** The chosen day, grouped as the screen asks. */
const useDailyQuery = () => useQuery(useDailyOptions());

/** The rows of the chosen day; none while they are grouped. */
function useAllForDateQuery(): UseQueryResult<SiteScheduleDetail[]> {
  const { startDate } = useParams();
  const select = useCallback(
    ({ details }: ActiveScheduleDetails) =>
      details.find(({ date }) => dayjs(date).isSame(startDate, 'day'))?.schedules.allSchedules ?? [],
    [startDate],
  );
  return useQuery({ ...useDailyOptions(), select });
}

function useActivePeriodOptions() {
  const params = useActivePeriodParams();
  return queryOptions({
    queryKey: scheduleQueryKey.ALL_ACTIVE_PERIOD(params),
    queryFn: async () => {
      const details = await scheduleUsecase.getActivePeriodSchedule(params);
      rootStateStore.set(activePeriodSectionOpenAtom, {});
      return details;
    },
    enabled: useScheduleType().mode === 'activePeriod',
  });
}

const useActivePeriodQuery = () => useQuery(useActivePeriodOptions());

const selectSections = (details: ActiveScheduleDetails) => generateSection(details, setSectionOpen);

const useActivePeriodSectionQuery = () => useQuery({ ...useActivePeriodOptions(), select: selectSections });

/** For each of the queries above. What the phone answered says nothing once the server is asked. */
function useScheduleListState({ data, error, isFetching, isPaused }: UseQueryResult<object>) {
  const isOffline = useAtomValue(enableOfflineModeAtom);
  const isDayMissing = data !== undefined && 'isDayMissing' in data;
  const ofDay = { data: isDayMissing ? undefined : data, error, isFetching, isPaused };
  return useListState(ofDay, isOffline && (isDayMissing || error instanceof NotOnPhoneError));
}

/** Each works on the parameters of the screen that calls it. */
export const scheduleListController = {
  useParams,
  useActivePeriodParams,
  useScheduleType,
  useIsOffline: () => useAtomValue(enableOfflineModeAtom),
  useRefetchInterval,
  useDailyQuery,
  useAllForDateQuery,
  useActivePeriodQuery,
  useActivePeriodSectionQuery,
  useActivePeriodSectionOpenState: () => useAtom(activePeriodSectionOpenAtom),
  useListState: useScheduleListState,
  /**
   * After something was done to an audit. The lists show it at once; they, the progress and the calendar's marks are fetched
   * again as soon as a screen shows them.
   */
  invalidateScheduleQueries: () => {
    showWorkOfPhone();
    return queryClient.invalidateQueries({ queryKey: ['schedules'] });
  },
};
