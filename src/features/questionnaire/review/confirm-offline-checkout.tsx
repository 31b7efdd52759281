/*
 * Shows the check-out button and, once the check-out has succeeded, a dialog whose only way on
 * leads to the schedules. A press first asks whether the report is complete and only then starts
 * the mutation. A failure is logged and shown as a toast, and the button can then be pressed
 * again.
 */
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { checkOut } from '@/audits/submission/check-out';
import { getFailureText } from '@/audits/submission/submission-failure';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { fixedTexts } from '@/features/review/fixed-texts';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useMutation } from '@/services/query/queries';
import { Button } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useCompletenessCheck, useSubmitFailureToast } from './use-completeness-check';

/** Ends an audit without a network. It says that the report is saved when it is. */
export function ConfirmOfflineCheckout() {
  const { LL } = useI18nContext();
  const report = useOpenReport();
  const isComplete = useCompletenessCheck();
  const showFailure = useSubmitFailureToast();
  const texts = LL.questionnaire.error;
  // By default TanStack Query pauses a mutation while there is no network. With the mode 'always'
  // it runs at once, which this button depends on.
  const { mutate, isPending, isSuccess } = useMutation({
    networkMode: 'always',
    meta: { skipGlobalError: true },
    mutationFn: () => checkOut(report),
    onError: (error) => {
      observabilitySentry.logError(error, { firebaseReportID: report.id });
      // The last argument is the general text, that the report was not saved on the phone.
      showFailure(getFailureText(error, texts, texts.notSavedLocally()));
    },
    // Not awaited, so the dialog doesn't wait for the schedules to load.
    onSuccess: () => void scheduleListController.invalidateScheduleQueries(),
  });
  const press = () => {
    if (isComplete()) mutate();
  };
  // Serves the button and any other way of closing the dialog. isSuccess stays true, so the dialog
  // couldn't be closed by itself.
  const goHome = () => returnTo(ROUTE.schedules);
  return (
    <>
      <Button disabled={isPending} onPress={press}>
        {LL.common.checkOut()}
      </Button>
      <WarningDialog
        open={isSuccess}
        onOpenChange={goHome}
        title={fixedTexts.reportSaved}
        description={LL.questionnaire.alert.reportSavedOffline()}
      >
        <Button onPress={goHome}>{fixedTexts.returnToHome}</Button>
      </WarningDialog>
    </>
  );
}
