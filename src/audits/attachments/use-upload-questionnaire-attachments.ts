import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';

import {
  questionnaireUploadProgressAtom,
  selfieSignatureAttachmentErrorsByIndexAtom,
  signatureAttachmentErrorsByIndexAtom,
} from './attachment-state';
import { type ReportFiles } from './report-files';
import { type UploadResult, UploadReportAttachmentsUsecase } from './upload-report-attachments';
import { ValidateReportAttachmentsError } from './validate-report-attachments';

/** Only a new signature or selfie helps, so the person must find its place. */
function markGoneSlots({ failed }: UploadResult): void {
  const gone = failed.filter(({ file, isGone }) => isGone && file.path).map(({ file }) => file);
  const marks = new ValidateReportAttachmentsError(gone);
  rootStateStore.set(signatureAttachmentErrorsByIndexAtom, (before) => ({
    ...before,
    ...marks.signatureAttachmentErrorsByIndex,
  }));
  rootStateStore.set(selfieSignatureAttachmentErrorsByIndexAtom, (before) => ({
    ...before,
    ...marks.selfieSignatureAttachmentErrorsByIndex,
  }));
}

/** Uploads a report's files for a screen. The count of `questionnaireUploadProgressAtom` starts anew with each run. */
export function useUploadQuestionnaireAttachments() {
  const { data: user } = useAuthedUser();
  return {
    async uploadAttachments(report: ReportFiles): Promise<UploadResult> {
      if (!user) throw new Error('Nobody is signed in');
      const onProgress = (uploaded: number) => rootStateStore.set(questionnaireUploadProgressAtom, uploaded);
      onProgress(0);
      const { organizationID } = user;
      const result = await new UploadReportAttachmentsUsecase({ organizationID, onProgress }).upload(report);
      markGoneSlots(result);
      return result;
    },
  };
}
