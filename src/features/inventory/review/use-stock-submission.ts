/*
 * Runs the submission of a stock audit and turns its outcome into what the person sees. `submit`
 * starts a mutation, and the state of its result leads to a toast, the payoff or the list of unfit
 * files. That list is the mutation's own data, which is why forgetting it is a reset of the
 * mutation. The submit button and the dialog of unfit files take the returned object as their
 * `submission`.
 */
import { useIsMutating } from '@tanstack/react-query';

import { skuQueryKey, submitStockKey } from '@/audits/stock/sku-query-key';
import { stockUploadAtom, submitStockAudit } from '@/audits/stock/submit-stock-audit';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useI18nContext } from '@/i18n/i18n-context';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

/** Submits the screen's audit. One submission runs at a time, also when the person leaves the screen meanwhile. */
export function useStockSubmission() {
  const { LL } = useI18nContext();
  const texts = LL.inventory.review.errors;
  const toast = useToastController();
  const audit = useStockAudit();
  const { siteName } = useInventoryAddress();
  const showPayoff = useShowPayoff(audit);

  // With `networkMode` set to 'always' the mutation runs even when the query library believes
  // there is no network; by default it would be paused.
  const { mutate, data, reset } = useSingleMutation({
    mutationKey: submitStockKey(audit.id),
    waitsFor: [submitStockKey()],
    networkMode: 'always',
    meta: { errorMessage: texts.submissionFailed, errorAdvice: LL.errors.keptForLater },
    // The counts of the last submission would be shown until the first file arrives.
    onMutate: () => rootStateStore.set(stockUploadAtom, { uploaded: 0, total: 0 }),
    mutationFn: (isWithoutUnfit: boolean) => submitStockAudit(audit, { siteName, isWithoutUnfit }),
    // A resolved mutation isn't yet a submitted audit. 'files-unfit' has no branch here, because
    // it is read from `data` below.
    onSuccess: (result) => {
      if (result.state === 'files-failed') {
        toast.show(texts.uploadFailed(), {
          message: LL.errors.keptForLater(),
          preset: 'error',
        });
      }
      if (result.state === 'unanswered') {
        toast.show(texts.noAnswer(), { message: texts.submitAgain(), preset: 'error' });
        // Without an answer the phone can't tell what became of the audit, so the schedules are
        // marked as outdated. Nothing waits for them to be fetched.
        void queryClient.invalidateQueries({ queryKey: skuQueryKey.allSchedules });
      }
      if (result.state === 'submitted') showPayoff(result.payoff);
    },
  });

  // Running is counted in the shared mutation cache and not taken from this hook's mutation, so a
  // submission begun before the screen was mounted again still counts.
  return {
    isRunning: useIsMutating({ mutationKey: submitStockKey() }) > 0,
    submit: (isWithoutUnfit = false) => mutate(isWithoutUnfit),
    /** Files that ended the last submission, until `forgetUnfit`. */
    unfit: data?.state === 'files-unfit' ? data.unfit : undefined,
    forgetUnfit: reset,
  };
}

export type Submission = ReturnType<typeof useStockSubmission>;
