/*
 * Joins the signed-in user's organisation, the upload of a report's files and the progress atom,
 * so that a screen gets one function to call.
 */
import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { questionnaireUploadProgressAtom } from './attachment-state';
import { type ReportFiles } from './report-files';
import { type UploadResult, UploadReportAttachmentsUsecase } from './upload-report-attachments';

/** Uploads a report's files for a screen. The count of `questionnaireUploadProgressAtom` starts anew with each run. */
export function useUploadQuestionnaireAttachments() {
  const { data: user } = useAuthedUser();
  return {
    async uploadAttachments(report: ReportFiles): Promise<UploadResult> {
      // Rejects before the count is reset, as the stored paths need the organisation's id.
      if (!user) throw new Error('Nobody is signed in');
      const onProgress = (uploaded: number) => rootStateStore.set(questionnaireUploadProgressAtom, uploaded);
      // Without this, a run in which nothing arrives would go on showing the last count.
      onProgress(0);
      const { organizationID } = user;
      return new UploadReportAttachmentsUsecase({ organizationID, onProgress }).upload(report);
    },
  };
}
