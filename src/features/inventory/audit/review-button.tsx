/*
 * Draws the button that takes a stock audit to its review, floating at the bottom of the screen
 * while the keyboard is hidden. A press passes several gates in order: no save is running, offline
 * mode is off, no count has a fault, and something is counted or the user agrees to go on without
 * counts. Then the audit is saved, and the result decides between the review screen and
 * showPayoff.
 */
import ArrowRight from 'lucide-react-native/icons/arrow-right';
import { useState } from 'react';

import { type OpenStockAudit } from '@/audits/stock/open-stock-audit';
import { getStockFault } from '@/domain/stock-counts';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useI18nContext } from '@/i18n/i18n-context';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { useLeaveInFront, useRouter } from '@/services/navigation/use-router';
import { useMutation } from '@/services/query/queries';
import { Button, color, Spinner, useToastController, XStack, YStack } from '@/ui';
import { useIsKeyboardShown } from '@/ui/use-is-keyboard-shown';
import { WarningDialog } from '@/ui/warning-dialog';

/** What can't be reviewed yet, and whether there is anything to review. */
function check({ form }: OpenStockAudit) {
  // Read from the form at the moment of the press, so the check covers what has been entered up to
  // then.
  const { skuDetails } = form.getValues();
  const faults = skuDetails.flatMap(({ name, skuID, final }) => {
    const issue = getStockFault(final);
    return issue ? [{ name: name || 'Unknown SKU', skuID: skuID || 'Unknown ID', issue }] : [];
  });
  // Only undefined means not counted, so a single count of 0 makes the audit not empty. An audit
  // without products does count as empty.
  return { faults, isEmpty: skuDetails.every(({ final }) => final === undefined) };
}

/** Leads to the review when the server has all counts. */
export function InventoryReviewBtn() {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  const isKeyboardShown = useIsKeyboardShown();
  const toast = useToastController();
  const { push } = useRouter();
  const leaveInFront = useLeaveInFront();
  const { siteName, scheduleName } = useInventoryAddress();
  const audit = useStockAudit();
  const showPayoff = useShowPayoff(audit);
  const [isAsking, setIsAsking] = useState(false);

  // By default the query library holds a mutation back while the device is offline. With this mode
  // the save runs anyway and ends in a result or an error, so the button doesn't wait for the
  // network to return.
  const review = useMutation({
    networkMode: 'always',
    meta: { errorMessage: () => 'Failed to save inventory data', errorAdvice: LL.errors.keptForLater },
    mutationFn: audit.save,
    // A false result is not an error: the mutation succeeded, but the way leads to the payoff
    // instead of the review.
    onSuccess: (isSaved) => {
      const query = { reportID: audit.id, siteName, scheduleName };
      if (isSaved) leaveInFront(() => push({ pathname: '/inventory/review', query }));
      else showPayoff();
    },
  });

  const fail = (title: string, message: string) => toast.show(title, { message, preset: 'error' });

  const press = () => {
    // The button isn't disabled during a save, so a second press is dropped here.
    if (review.isPending) return;
    if (connectivityStateRepository.getEnabledOfflineMode()) {
      const { youAreOffline, notAvailableDescription } = LL.home.home.offline;
      return fail(youAreOffline(), notAvailableDescription());
    }
    const { faults, isEmpty } = check(audit);
    const { validationError, pleaseFixMsg, multipleSkuValidationError, pleaseFixGenericMsg } = texts.validationErrors;
    // Two names are enough to tell none, one and several apart. Several are tested first, because
    // first is set in that case too; a single fault is named with its product and ID.
    const [first, second] = faults;
    if (second) return fail(multipleSkuValidationError(), pleaseFixGenericMsg());
    if (first) {
      return fail(`${validationError()}: ${first.name} (${first.skuID}) has ${first.issue}`, pleaseFixMsg());
    }
    // Takes away the message of an earlier press, which no longer applies once the checks have
    // passed.
    toast.hide();
    if (isEmpty) setIsAsking(true);
    else review.mutate();
  };

  return (
    <>
      {!isKeyboardShown && (
        <YStack pos="absolute" l={0} r={0} b="$tw4" px="$tw4" pointerEvents="box-none">
          <Button
            h={52}
            icon={review.isPending && <Spinner color="$shade0" />}
            iconAfter={review.isPending ? undefined : <ArrowRight size={20} color={color.shade0} />}
            onPress={press}
          >
            {review.isPending ? LL.common.preparing() : LL.common.review()}
          </Button>
        </YStack>
      )}
      <WarningDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.emptyReportModal.title()}
        description={texts.emptyReportModal.description()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsAsking(false)}>
            {LL.common.cancel()}
          </Button>
          <Button
            onPress={() => {
              // The checks already ran before the dialog opened, so this goes straight to the
              // save.
              setIsAsking(false);
              review.mutate();
            }}
          >
            {LL.common.continue()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
