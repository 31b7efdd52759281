import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { findLeftBehind } from '@/audits/stock/left-behind';
import { endStockAudit, openStockAudit } from '@/audits/stock/open-stock-audit';
import { skuQueryKey } from '@/audits/stock/sku-query-key';
import { listStockWork } from '@/audits/stock/stock-work';
import { dayjs } from '@/domain/dates';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useI18nContext } from '@/i18n/i18n-context';
import { useQuery } from '@/services/query/queries';
import { Button, ScrollView, Text, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Tells of audits of this site that have ended elsewhere while this phone still had counts of them: nobody opens those again. */
export function LeftBehindAudits({ schedules }: { schedules: SKUSchedule[] }) {
  const { siteId } = useInventoryAddress();
  const reportIDs = useMemo(() => {
    const offers = schedules.map((schedule) => getStockOffer(schedule, dayjs()));
    const open = new Set(offers.map((offer) => offer.kind === 'continue' && offer.reportID));
    return listStockWork(siteId).filter((reportID) => !open.has(reportID));
  }, [schedules, siteId]);
  return reportIDs.map((reportID) => <LeftBehindAudit key={reportID} reportID={reportID} />);
}

function LeftBehindAudit({ reportID }: { reportID: string }) {
  const { siteId } = useInventoryAddress();
  const { data: found } = useQuery({
    queryKey: [...skuQueryKey.report(reportID), 'left-behind'],
    queryFn: () => findLeftBehind(reportID),
  });
  // Its submission may have been on its way, and has told its end itself.
  if (!found || !listStockWork(siteId).includes(reportID)) return null;
  if (found.state === 'reset') return <ResetAudit reportID={reportID} counted={found.counted} />;
  return found.state === 'submitted' && found.report.siteID === siteId ? (
    <SubmittedAudit report={found.report} />
  ) : null;
}

function SubmittedAudit({ report }: { report: SKUReport }) {
  const audit = useMemo(() => openStockAudit(report), [report]);
  const showPayoff = useShowPayoff(audit);
  const tell = useEffectEvent(() => showPayoff());
  useEffect(() => tell(), []);
  return null;
}

/** What was counted stays on the phone until its person has read it: the new audit needs it again. */
function ResetAudit({ reportID, counted }: { reportID: string; counted: SKUDetail[] }) {
  const { LL } = useI18nContext();
  const { resetElsewhere, resetElsewhereDescription } = LL.inventory.schedules;
  const [isOpen, setIsOpen] = useState(true);
  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      title={resetElsewhere()}
      description={resetElsewhereDescription()}
    >
      <ScrollView mah={200} borderWidth={1} br="$tw2" boc="$neutralGray300">
        {counted.map(({ ID, name, final, uom }) => (
          <XStack key={ID} jc="space-between" gap="$tw3" px="$tw3" py="$tw2">
            <Text f={1} ta="left">
              {name}
            </Text>
            <Text bold>
              {final} {uom}
            </Text>
          </XStack>
        ))}
      </ScrollView>
      <Button
        onPress={() => {
          endStockAudit(reportID);
          setIsOpen(false);
        }}
      >
        {LL.common.gotIt()}
      </Button>
    </WarningDialog>
  );
}
