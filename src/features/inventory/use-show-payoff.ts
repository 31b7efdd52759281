/*
 * Returns a function that ends an audit for the person: it stores the payoff, marks schedules and
 * sites as stale, and then either replaces the audit's screen with the payoff or shows a toast.
 * Which of the two is decided when it is called, by the screen in front at that moment.
 */
import { type OpenStockAudit } from '@/audits/stock/open-stock-audit';
import { skuQueryKey } from '@/audits/stock/sku-query-key';
import { payoffDataAtom, type StockPayoff } from '@/audits/stock/stock-payoff';
import { endSubmittedAudit } from '@/audits/stock/submit-stock-audit';
import { useI18nContext } from '@/i18n/i18n-context';
import { getFrontScreen, move } from '@/services/navigation/open-screen';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { useInventoryAddress } from './inventory-address';

function isInAudit({ id }: OpenStockAudit): boolean {
  const { path, params } = getFrontScreen();
  // A screen may carry the audit's ID under either parameter; a freshly started audit is opened
  // with draftReportID.
  return path.startsWith('/inventory/') && [params.reportID, params.draftReportID].includes(id);
}

/**
 * Tells how the audit has ended. Who looks at something else meanwhile isn't led away from there. Without a payoff the audit
 * turned out to be submitted already.
 */
export function useShowPayoff(audit: OpenStockAudit) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { siteName } = useInventoryAddress();
  // The default is evaluated at each call without a payoff, so endSubmittedAudit doesn't run when
  // a payoff is passed.
  return (payoff: StockPayoff = endSubmittedAudit(audit, siteName)) => {
    rootStateStore.set(payoffDataAtom, payoff);
    for (const queryKey of [skuQueryKey.allSchedules, skuQueryKey.sites]) {
      void queryClient.invalidateQueries({ queryKey });
    }
    if (isInAudit(audit)) return move('replace', '/inventory/payoff');
    const message = payoff.isWithoutLast ? LL.inventory.payoff.withoutLast() : siteName;
    toast.show(LL.questionnaire.payoff.reportSubmitted(), {
      message,
      preset: payoff.isWithoutLast ? 'error' : 'success',
    });
  };
}
