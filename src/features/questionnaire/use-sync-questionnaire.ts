import { saveSteps } from '@/audits/answering/answer-sender';
import { logReportFailure } from '@/audits/answering/report-failure';
import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { useI18nContext } from '@/i18n/i18n-context';
import { confirmed } from '@/services/api/confirmed';
import { traced } from '@/services/error-reports/traced';
import { useMutation } from '@/services/query/queries';
import { useToastController } from '@/ui';

import { getFailedFilesText } from './failed-files';
import { useOpenReport } from './report-provider';

const run = { name: 'syncQuestionnaire', op: 'questionnaire.sync', description: 'Sync questionnaire to server' };
const upload = { op: 'questionnaire.attachments.upload', description: 'Upload questionnaire attachments' };

/** Brings everything to the server because the person asks for it, the files too. */
export function useSyncQuestionnaire() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const report = useOpenReport();
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed, errorAdvice: LL.errors.keptForLater },
    mutationFn: () =>
      report.during(() =>
        traced({ ...run, tags: { firebase_report_id: report.id } }, async (trace) => {
          if (!report.isOnPhone()) throw new Error(LL.questionnaire.error.reportNotLoaded());
          // The network may have gone since the button was drawn.
          if (!report.isSendable()) throw new Error(LL.errors.syncAvailableOnline());
          // In cloud storage the files lie under the server's id of the report.
          await trace.step(saveSteps.ensureID, () => report.getServerID());
          // Photos may still be made smaller.
          await report.settled();
          const { questions } = report.form.getValues();
          const { failed } = await trace.step(upload, () => report.upload({ questions }, uploadAttachments));
          const isSent = await trace.step(saveSteps.update, () => confirmed(() => report.send()));
          // Reset or submitted meanwhile: the person was told so, and nothing is left to sync.
          if (!report.isOnPhone()) return false;
          if (!isSent) throw new Error(LL.errors.syncAvailableOnline());
          if (failed.length > 0) throw new Error(getFailedFilesText(failed, LL));
          return true;
        }),
      ),
    onError: (error) => logReportFailure('Sync questionnaire failed', report, error),
    onSuccess: (isSynced) => {
      if (!isSynced) return;
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), preset: 'success' });
    },
  });
}
