import { useEffect, useEffectEvent, useMemo } from 'react';

import { fetchStockReport, openStockAudit } from '@/audits/stock/open-stock-audit';
import { skuQueryKey } from '@/audits/stock/sku-query-key';
import { listStockWork } from '@/audits/stock/stock-work';
import { dayjs } from '@/domain/dates';
import { type SKUReport } from '@/domain/stock-report';
import { getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useQuery } from '@/services/query/queries';

/** Tells of audits of this site that were submitted while this phone still had counts of them: nobody opens those again. */
export function LeftBehindAudits({ schedules }: { schedules: SKUSchedule[] }) {
  const reportIDs = useMemo(() => {
    const offers = schedules.map((schedule) => getStockOffer(schedule, dayjs()));
    const open = new Set(offers.map((offer) => offer.kind === 'continue' && offer.reportID));
    return listStockWork().filter((reportID) => !open.has(reportID));
  }, [schedules]);
  return reportIDs.map((reportID) => <LeftBehindAudit key={reportID} reportID={reportID} />);
}

function LeftBehindAudit({ reportID }: { reportID: string }) {
  const { siteId } = useInventoryAddress();
  const { data: report } = useQuery({
    queryKey: [...skuQueryKey.report(reportID), 'left-behind'],
    queryFn: () => fetchStockReport(reportID),
  });
  // Its submission may have been on its way, and has told its end itself.
  const isLeft = report?.submittedAt && report.siteID === siteId && listStockWork().includes(reportID);
  return isLeft ? <SubmittedAudit report={report} /> : null;
}

function SubmittedAudit({ report }: { report: SKUReport }) {
  const audit = useMemo(() => openStockAudit(report), [report]);
  const showPayoff = useShowPayoff(audit);
  const tell = useEffectEvent(() => showPayoff());
  useEffect(() => tell(), []);
  return null;
}
