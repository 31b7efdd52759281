import { useOpenReport } from '@/features/questionnaire/report-provider';
import { validateReport } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useToastController } from '@/ui';

import { getMissingEntriesText } from './missing-entries';

/** Tells why a report wasn't submitted. */
export function useSubmitFailureToast() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return (message: string, title = LL.questionnaire.error.submitFailed()) =>
    toast.show(title, {
      message,
      preset: 'error',
    });
}

/** Whether the report has all it needs. Otherwise the person is told what is missing, here and at its place. */
export function useCompletenessCheck() {
  const { LL } = useI18nContext();
  const showFailure = useSubmitFailureToast();
  const report = useOpenReport();
  return (): boolean => {
    const errors = validateReport(report.form);
    const missing = getMissingEntriesText(errors, LL.questionnaire);
    if (missing) {
      const details = { ...report.key, error_fields: Object.keys(errors) };
      observabilitySentry.trackOperation('validateQuestionnaire', 'failure', details);
      showFailure(missing);
    }
    return !missing;
  };
}
