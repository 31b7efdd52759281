import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { type SubmissionGround } from '@/audits/submission/submit-report';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

export function useSubmissionGround(): SubmissionGround {
  const report = useOpenReport();
  const { uploadAttachments: uploadFiles } = useUploadQuestionnaireAttachments();
  return { report, uploadFiles };
}

const operations = {
  submitReport: { op: 'questionnaire.submit', description: 'Submit a completed questionnaire report' },
  syncReport: { op: 'questionnaire.sync', description: 'Sync questionnaire report' },
};

/** Lets the error reports tell how long it took and whether it worked. */
export async function traced<Result>(
  name: keyof typeof operations,
  { report }: SubmissionGround,
  action: () => Promise<Result>,
): Promise<Result> {
  const tags = { firebase_report_id: report.id };
  const span = observabilitySentry.startTransaction({ name, ...operations[name], tags });
  try {
    const result = await action();
    observabilitySentry.setSpanSuccess(span);
    return result;
  } catch (error) {
    observabilitySentry.setSpanError(span, error);
    throw error;
  }
}
