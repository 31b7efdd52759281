/*
 * Fetches the counts of the home page and joins them into one partial object. The controller
 * starts on arrival at a home path outside offline mode: it asks for the general metrics, and
 * after their success for the schedules of today. The requests pass through the use case, which
 * fills in the date, to the repository, which calls the API and turns a missing answer into an
 * empty object.
 */
import { useEffect, useEffectEvent } from 'react';

import { dayjs } from '@/domain/dates';
import { ScheduleDetailTypes } from '@/domain/schedule-types';
import { useI18nContext } from '@/i18n/i18n-context';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useMutation } from '@/services/query/queries';

/** What waits in each area today. */
export interface HomePageMetrics {
  issuesOpen: number;
  reportsCompletedToday: number;
  /** In gigabytes. */
  availableStorage: number;
  todaysGalleryCount: number;
  skuSchedules: number;
  schedulesDueToday: number;
}

interface ScheduleCount {
  /**
   * Both may be missing and then count as 0.
   */
  totalScheduled?: number;
  totalCompleted?: number;
}

export const newHomeEndpoint = {
  GET_HOMEPAGE_METRIC: '/v1.0/statistics/dashboard/home-page-metrics',
  GET_HOMEPAGE_SCHEDULE_METRIC: '/v1.0/schedules/lite/count',
};

export class NewHomeRepository {
  async getHomePageMetrics() {
    const reply = await apiClient.client.get<Partial<HomePageMetrics>>(newHomeEndpoint.GET_HOMEPAGE_METRIC);
    return dataOf(reply) ?? {};
  }

  async getHomePageScheduleMetrics(params: { startDate: string; endDate: string; types: string; viewBy: string }) {
    const reply = await apiClient.client.get<ScheduleCount>(newHomeEndpoint.GET_HOMEPAGE_SCHEDULE_METRIC, params);
    return dataOf(reply) ?? {};
  }
}

export const newHomeRepository = new NewHomeRepository();

export class NewHomeUsecase {
  getHomePageMetrics() {
    return newHomeRepository.getHomePageMetrics();
  }

  getHomePageScheduleMetrics() {
    // Today by the device's clock. As start and end alike it limits the count to this one day.
    const today = dayjs().format('YYYY-MM-DD');
    return newHomeRepository.getHomePageScheduleMetrics({
      startDate: today,
      endDate: today,
      types: ScheduleDetailTypes.SCHEDULED,
      viewBy: 'none',
    });
  }
}

export const newHomeUsecase = new NewHomeUsecase();

/** Every arrival asks anew and forgets the last answer, so these are no queries. */
function useRequestOptions() {
  // By default TanStack Query holds a mutation back while it believes there is no network. With
  // "always" the request is tried, and a failure shows as an error instead of an endless wait.
  const { LL } = useI18nContext();
  const meta = { errorMessage: LL.home.home.newHome.error };
  return { networkMode: 'always', meta } as const;
}

export const useHomePageMetrics = () =>
  useMutation({ ...useRequestOptions(), mutationFn: () => newHomeUsecase.getHomePageMetrics() });
export const useHomePageScheduleMetrics = () =>
  useMutation({ ...useRequestOptions(), mutationFn: () => newHomeUsecase.getHomePageScheduleMetrics() });

/** The counts of the home page. What hasn't arrived is missing. */
export function useNewHomeController() {
  const isShown = useRouter().pathname.includes(ROUTE.home);
  const { isOffline } = useConnectivity();
  const metrics = useHomePageMetrics();
  const schedules = useHomePageScheduleMetrics();

  // One after the other: if the metrics fail, the schedules aren't asked for. A retry runs both
  // again from the start.
  const load = () => metrics.mutate(undefined, { onSuccess: () => schedules.mutate() });
  // Lets the effect call the latest load without having it as a dependency; load is new at each
  // render and would otherwise start the requests again and again.
  const loadOnArrival = useEffectEvent(load);

  useEffect(() => {
    if (!isShown || isOffline) return;
    // When the app starts, offline mode begins only after the first screen, until the network's state is known.
    const timer = setTimeout(() => loadOnArrival(), 0);
    // If offline mode begins or the page is left before the timer fires, nothing is sent.
    return () => clearTimeout(timer);
  }, [isShown, isOffline]);

  // A copy, since the schedules are written into it below and the mutation's own data must stay as
  // it is.
  const homePageMetricsData: Partial<HomePageMetrics> = { ...metrics.data };
  if (schedules.data) {
    // 12 scheduled and 5 completed leave 7 due.
    const { totalScheduled = 0, totalCompleted = 0 } = schedules.data;
    homePageMetricsData.schedulesDueToday = totalScheduled - totalCompleted;
  }
  // An error of the schedules stays until they are asked for again, which happens only after the
  // metrics. While these are pending, during a retry, the old error is therefore not counted.
  return {
    homePageMetricsData,
    hasFailed: metrics.isError || (schedules.isError && !metrics.isPending),
    retry: load,
  };
}
