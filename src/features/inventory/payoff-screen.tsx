/*
 * Tells the user what was submitted: when the visit was, how long it took, how many products were
 * checked and which are short. All of it comes from one atom in the root store, not from the
 * audit's form. If the atom is empty, the screen leaves for the list of sites as soon as it has
 * the focus, and both ways out of the filled screen lead there too.
 */
import { useAtomValue } from 'jotai';

import { payoffDataAtom, type StockPayoff } from '@/audits/stock/stock-payoff';
import { dayjs } from '@/domain/dates';
import { PayoffFrame } from '@/features/review/payoff-frame';
import { useI18nContext } from '@/i18n/i18n-context';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Alert } from '@/ui';

import { leaveStockAudits, LeaveStockAudits } from './leave-stock-audits';
import { LowStockList } from './low-stock-list';

/** Ends a stock audit: it is with the server now. Without a submission there is nothing to tell. */
export function InventoryPayoffScreen() {
  // The store is named explicitly, so a jotai provider around this screen can't put another atom
  // value in its place.
  const payoff = useAtomValue(payoffDataAtom, { store: rootStateStore });
  return payoff ? <Payoff payoff={payoff} /> : <LeaveStockAudits />;
}

function Payoff({ payoff }: { payoff: StockPayoff }) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.payoff;
  const { totalskuchecked, lowStockFound, withoutLast } = LL.inventory.payoff;
  // Parsed once and written twice below, as a date and as a time with its offset from UTC, such as
  // "02:05 PM +02:00".
  const checkIn = dayjs(payoff.checkInAt);
  return (
    <PayoffFrame
      siteName={payoff.siteName}
      rows={[
        { label: texts.dateOfVisit(), value: checkIn.format('D MMM YYYY') },
        { label: texts.timeOfVisit(), value: checkIn.format('hh:mm A Z') },
        { label: texts.duration(), value: payoff.duration },
        { label: totalskuchecked(), value: payoff.totalSkusChecked },
      ]}
      onLeave={leaveStockAudits}
      onBack={leaveStockAudits}
      footer={<LowStockList title={lowStockFound()} total={payoff.lowStockTotal} lowStockSkus={payoff.lowStockSkus} />}
    >
      {payoff.isWithoutLast && (
        <Alert variant="error" role="alert">
          <Alert.Icon />
          <Alert.Text>{withoutLast()}</Alert.Text>
        </Alert>
      )}
    </PayoffFrame>
  );
}
