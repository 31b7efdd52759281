/*
 * Sends the open report and its files to the server as a mutation, and tells the person how it
 * went.
 */
import { syncReport } from '@/audits/submission/submit-report';
import { getFailedFilesText } from '@/features/questionnaire/failed-files';
import { useI18nContext } from '@/i18n/i18n-context';
import { useMutation } from '@/services/query/queries';
import { useToastController } from '@/ui';

import { useSubmissionGround } from './submission-ground';

/** Brings a checked-out report to the server before it is submitted. */
export function useReportSync() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const ground = useSubmissionGround();
  // In mode "always" the mutation runs without a network too and fails at once; by default it
  // would be paused until the connection is back.
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed, errorAdvice: LL.errors.keptForLater },
    mutationFn: async () => {
      const { failed } = await syncReport(ground);
      // Files that failed are returned, not thrown. Without this throw the mutation would count as
      // done and show the success message.
      if (failed.length > 0) throw new Error(getFailedFilesText(failed, LL));
    },
    onSuccess: () => {
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), preset: 'success' });
    },
  });
}
