import { dayjs } from '@/domain/dates';
import { getSiteTime } from '@/domain/site-clock';
import { queryOptions } from '@/services/query/queries';

import { inventoryRepository } from './inventory-repository';
import { fetchStockReport } from './open-stock-audit';
import { skuQueryKey } from './sku-query-key';

export const siteListQuery = (userID: string) =>
  queryOptions({
    queryKey: skuQueryKey.sites,
    queryFn: () => inventoryRepository.getSiteSKUScheduleList(userID),
  });

interface SchedulesOf {
  userID: string;
  siteID: string;
  timeZone?: string;
}

/** Schedules that are due today, or in the present week or month. */
export const scheduleListQuery = ({ userID, siteID, timeZone }: SchedulesOf) =>
  queryOptions({
    queryKey: skuQueryKey.schedules(siteID, timeZone),
    queryFn: () => {
      const today = getSiteTime(dayjs(), timeZone).format('YYYY-MM-DD');
      const timezone = timeZone?.trim() || dayjs.tz.guess();
      const days = { startDate: today, endDate: today };
      return inventoryRepository.getSKUSchedulesListBySite({ siteID, userID, ...days, timezone });
    },
  });

/** What an audit begins with. From then on its form holds the truth: nobody asks again unless a person wants it. */
export const stockReportQuery = (reportID: string) =>
  queryOptions({
    queryKey: skuQueryKey.report(reportID),
    queryFn: () => fetchStockReport(reportID),
    staleTime: Infinity,
  });

export const productListQuery = (siteID: string, scheduleID: string) =>
  queryOptions({
    queryKey: skuQueryKey.products(siteID, scheduleID),
    queryFn: () => inventoryRepository.fetchSKUs({ siteID, scheduleID, withDisabled: false }),
    refetchOnMount: false,
    refetchOnReconnect: false,
    refetchOnWindowFocus: false,
  });
