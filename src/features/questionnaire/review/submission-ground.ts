/*
 * Gathers what submitting and syncing work on: the open report and the function that uploads its
 * files.
 */
import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { type SubmissionGround } from '@/audits/submission/submit-report';
import { useOpenReport } from '@/features/questionnaire/report-provider';

export function useSubmissionGround(): SubmissionGround {
  const report = useOpenReport();
  const { uploadAttachments: uploadFiles } = useUploadQuestionnaireAttachments();
  return { report, uploadFiles };
}
