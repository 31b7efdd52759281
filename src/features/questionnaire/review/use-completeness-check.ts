import { type Report } from '@/domain/report';
import { ReportForm } from '@/features/questionnaire/report-form';
import { validateReport } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

import { getMissingEntriesText } from './missing-entries';

/** Tells why a report wasn't submitted. */
export function useSubmitFailureToast() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return (message: string) =>
    toast.show(LL.questionnaire.error.submitFailed(), {
      message,
      nativeToastOptions: { preset: 'error', haptic: 'error' },
    });
}

/** Whether the report has all it needs. Otherwise the person is told what is missing. */
export function useCompletenessCheck() {
  const { LL } = useI18nContext();
  const showFailure = useSubmitFailureToast();
  return (report: Report): boolean => {
    const missing = getMissingEntriesText(validateReport(new ReportForm(report)), LL.questionnaire);
    if (missing) showFailure(missing);
    return !missing;
  };
}
