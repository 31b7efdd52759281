import { useReportForm } from '@/features/questionnaire/report-form';
import { validateReport } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';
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
  const form = useReportForm();
  return (): boolean => {
    const missing = getMissingEntriesText(validateReport(form), LL.questionnaire);
    if (missing) showFailure(missing);
    return !missing;
  };
}
