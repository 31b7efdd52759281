/*
 * Finds audits of this site that still have work stored on the phone although no schedule offers
 * to continue them, and settles each one. Stored work is compared with the present offers, and
 * `findLeftBehind` looks up what remains. Lost counts are listed in a dialog and the audit is
 * ended when the person confirms. A submitted audit that lost nothing is ended without drawing
 * anything itself, at most with its payoff.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { findLeftBehind } from '@/audits/stock/left-behind';
import { endStockAudit, getAttemptName, openStockAudit } from '@/audits/stock/open-stock-audit';
import { skuQueryKey } from '@/audits/stock/sku-query-key';
import { listStockWork } from '@/audits/stock/stock-work';
import { endSubmittedAudit } from '@/audits/stock/submit-stock-audit';
import { dayjs } from '@/domain/dates';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useI18nContext } from '@/i18n/i18n-context';
import { writeDecimal } from '@/platform/decimal-comma';
import { useQuery } from '@/services/query/queries';
import { isOpen } from '@/services/session/attempts';
import { Button, ScrollView, Text, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Tells of audits of this site that have ended elsewhere while this phone still had counts of them: nobody opens those again. */
export function LeftBehindAudits({ schedules }: { schedules: SKUSchedule[] }) {
  const { siteId } = useInventoryAddress();
  const reportIDs = useMemo(() => {
    const offers = schedules.map((schedule) => getStockOffer(schedule, dayjs()));
    // Offers of other kinds put `false` into the set, which equals no report ID. With one offer to
    // continue "r1" and one for later, stored work "r1" and "r2" leaves "r2".
    const open = new Set(offers.map((offer) => offer.kind === 'continue' && offer.reportID));
    return listStockWork(siteId).filter((reportID) => !open.has(reportID));
  }, [schedules, siteId]);
  return reportIDs.map((reportID) => <LeftBehindAudit key={reportID} reportID={reportID} />);
}

function LeftBehindAudit({ reportID }: { reportID: string }) {
  const { siteId } = useInventoryAddress();
  // The added part keeps this result apart from whatever is cached under the report's own key.
  const { data: found } = useQuery({
    queryKey: [...skuQueryKey.report(reportID), 'left-behind'],
    queryFn: () => findLeftBehind(reportID),
  });
  // Its submission may have been on its way, and has told its end itself.
  if (!found || !listStockWork(siteId).includes(reportID)) return null;
  const { state, report, lost } = found;
  // A report of another site is left alone here. Having no report at all doesn't end the matter,
  // as lost counts can be shown without one.
  if (report && report.siteID !== siteId) return null;
  // Comes before the look at the submitted state, so a submitted audit with lost counts gets the
  // dialog and isn't ended until its button is pressed.
  if (lost.length > 0) return <LostCounts reportID={reportID} isReset={state === 'reset'} lost={lost} />;
  return report && state === 'submitted' ? <SubmittedAudit report={report} /> : null;
}

function SubmittedAudit({ report }: { report: SKUReport }) {
  // Opened once per report, so that later renders work with the same audit object.
  const audit = useMemo(() => openStockAudit(report), [report]);
  const { siteName } = useInventoryAddress();
  const showPayoff = useShowPayoff(audit);
  // An effect event sees the values of the latest render without being a dependency, so the effect
  // below can run on mount alone.
  const end = useEffectEvent(() => {
    // Has to be asked before the audit is ended, since ending it may change the answer.
    const isAwaited = isOpen(getAttemptName(audit.id));
    const payoff = endSubmittedAudit(audit, siteName);
    // Nobody is told of an audit that wasn't awaited and whose payoff isn't marked
    // `isWithoutLast`; it is ended silently.
    if (isAwaited || payoff.isWithoutLast) showPayoff(payoff);
  });
  useEffect(() => end(), []);
  return null;
}

/** They stay on the phone until their person has read them: somebody may have to enter them anew. */
function LostCounts({ reportID, isReset, lost }: { reportID: string; isReset: boolean; lost: SKUDetail[] }) {
  const { inventory, questionnaire, common } = useI18nContext().LL;
  const { resetElsewhere, resetElsewhereDescription } = inventory.schedules;
  // Closing the dialog in another way than by its button only hides it. The audit isn't ended
  // then, and the dialog can appear again when this is next mounted.
  const [isShown, setIsShown] = useState(true);
  return (
    <WarningDialog
      open={isShown}
      onOpenChange={setIsShown}
      title={isReset ? resetElsewhere() : questionnaire.payoff.reportSubmitted()}
      description={isReset ? resetElsewhereDescription() : inventory.payoff.withoutLast()}
    >
      <ScrollView nestedScrollEnabled mah={200} borderWidth={1} br="$tw2" boc="$neutralGray300">
        {lost.map(({ ID, name, final, uom }) => (
          <XStack key={ID} jc="space-between" gap="$tw3" px="$tw3" py="$tw2">
            <Text f={1} ta="left">
              {name}
            </Text>
            <Text bold>
              {writeDecimal(final!)} {uom}
            </Text>
          </XStack>
        ))}
      </ScrollView>
      <Button
        onPress={() => {
          // The one place where an audit with lost counts is ended, so the list must have been on
          // screen before.
          endStockAudit(reportID);
          setIsShown(false);
        }}
      >
        {common.gotIt()}
      </Button>
    </WarningDialog>
  );
}
