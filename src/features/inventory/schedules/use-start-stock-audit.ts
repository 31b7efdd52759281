/*
 * Opens a stock audit from the sheet of a schedule, by beginning a new report or fetching a draft,
 * and can also reset a draft. A start loads the report and the schedule's products side by side,
 * puts the report into the query cache and then moves to the audit, but only if that sheet is
 * still open. However a start or reset ends, the sheet closes if it is still the same one, and the
 * lists of schedules are marked stale.
 */
import { useIsMutating } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

import { productListQuery, scheduleListQuery } from '@/audits/stock/inventory-queries';
import { beginStockReport, fetchStockReport, resetStockReport } from '@/audits/stock/open-stock-audit';
import { skuQueryKey } from '@/audits/stock/sku-query-key';
import { dayjs } from '@/domain/dates';
import { getSiteTime } from '@/domain/site-clock';
import { type SKUReport } from '@/domain/stock-report';
import { getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';
import { useI18nContext } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
import { useRouter } from '@/services/navigation/use-router';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { lastSignedInUser } from '@/services/session/personal-data';
import { useToastController } from '@/ui';

const START = ['start-stock-audit'];

interface Sheet {
  schedule: SKUSchedule | undefined;
  siteID: string;
  siteName: string;
  isOpen: boolean;
  onClose: () => void;
}

/** The reply may be all that was lost: then the list of schedules has the new audit. */
async function begin(siteID: string, { scheduleID, timezone }: SKUSchedule): Promise<SKUReport> {
  // The day is the one at the site, while checkInAt is an instant in UTC. At 03:30 UTC on 4 March,
  // a site five hours behind is still on 3 March, so the two can name different days.
  const scheduledDate = getSiteTime(dayjs(), timezone).format('YYYY-MM-DD');
  try {
    return await beginStockReport({ scheduleID, scheduledDate, checkInAt: new Date().toISOString() });
  } catch (error) {
    // A refusal is a definite answer, so it goes straight on. After any other error the report may
    // exist, and the list is asked.
    if (error instanceof RefusalError) throw error;
    const list = scheduleListQuery({ userID: lastSignedInUser.get() ?? '', siteID, timeZone: timezone || undefined });
    // A stale time of 0 forces a request, since a cached list may be older than the audit. If this
    // request fails too, the empty list leads to the first error being thrown, not the second.
    const schedules = await queryClient.fetchQuery({ ...list, staleTime: 0 }).catch(() => []);
    const schedule = schedules.find((one) => one.scheduleID === scheduleID);
    const offer = schedule && getStockOffer(schedule, dayjs());
    if (offer?.kind !== 'continue') throw error;
    return fetchStockReport(offer.reportID);
  }
}

/** What the sheet of a schedule does. It is busy until the audit has opened, so that a second press begins no other one. */
export function useStartStockAudit({ schedule: shown, siteID, siteName, isOpen, onClose }: Sheet) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule;
  const toast = useToastController();
  const { push } = useRouter();
  const mutationKey = [...START, shown?.scheduleID];
  // TanStack Query would by default pause a mutation while offline; this way it runs at once and
  // ends in a result or an error.
  const always = { mutationKey, networkMode: 'always' } as const;

  const openID = isOpen ? shown?.scheduleID : undefined;
  const lastOpenID = useRef(openID);
  // The cleanup also runs on unmount, so an answer that comes later finds no open sheet and moves
  // nobody.
  useEffect(() => {
    lastOpenID.current = openID;
    return () => void (lastOpenID.current = undefined);
  }, [openID]);
  /** Who has closed the sheet meanwhile, or opened that of another schedule, stays there. */
  const isStillOpen = ({ scheduleID }: SKUSchedule) => lastOpenID.current === scheduleID;
  /** The audit has opened, was thrown away, or can't be had. */
  const end = (schedule: SKUSchedule) => {
    if (isStillOpen(schedule)) onClose();
    void queryClient.invalidateQueries({ queryKey: skuQueryKey.allSchedules });
  };

  const start = useSingleMutation({
    ...always,
    meta: { errorMessage: texts.checkInError },
    /** Without a draft a new audit begins. */
    mutationFn: async ({ schedule, draftID }: { schedule: SKUSchedule; draftID?: string }) => {
      // Begun before the report and awaited after it, to save time. prefetchQuery never rejects,
      // so missing products don't stop the audit from opening.
      const products = queryClient.prefetchQuery(productListQuery(siteID, schedule.scheduleID));
      const report = await (draftID ? fetchStockReport(draftID) : begin(siteID, schedule));
      await products;
      return report;
    },
    onSuccess: (report, { schedule }) => {
      if (!isStillOpen(schedule)) return;
      const { reportID } = report;
      queryClient.setQueryData(skuQueryKey.report(reportID), report);
      const names = { scheduleName: schedule.name, siteName };
      const query = { siteID: report.siteID, scheduleID: report.scheduleID, draftReportID: reportID, ...names };
      push({ pathname: '/inventory/audit', query });
    },
    // Runs after onSuccess, which still needs the sheet to count as open.
    onSettled: (_, __, { schedule }) => end(schedule),
  });

  const reset = useSingleMutation({
    ...always,
    meta: { errorMessage: texts.resetError },
    mutationFn: ({ draftID }: { schedule: SKUSchedule; draftID: string }) => resetStockReport(draftID),
    onSuccess: () => toast.show(texts.resetSuccessful(), { preset: 'success' }),
    onSettled: (_, __, { schedule }) => end(schedule),
  });

  return {
    isBusy: useIsMutating({ mutationKey }) > 0,
    isResetting: reset.isPending,
    begin: (schedule: SKUSchedule) => start.mutate({ schedule }),
    proceed: (schedule: SKUSchedule, draftID: string) => start.mutate({ schedule, draftID }),
    reset: (schedule: SKUSchedule, draftID: string) => reset.mutate({ schedule, draftID }),
  };
}
