import { useMutation } from '@tanstack/react-query';

import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

import { useOpenReport } from './report-provider';

/** Brings everything to the server because the person asks for it, the files too. */
export function useSyncQuestionnaire() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const report = useOpenReport();
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed() },
    mutationFn: () =>
      report.during(async () => {
        // The network may have gone since the button was drawn.
        if (!report.isSendable()) throw new Error(LL.errors.syncAvailableOnline());
        // In cloud storage the files lie under the server's id of the report.
        await report.getServerID();
        const { questions } = report.form.getValues();
        const { failed } = await report.upload({ questions }, uploadAttachments);
        if (!(await report.send())) throw new Error(LL.errors.syncAvailableOnline());
        if (failed.length > 0) throw new Error(LL.errors.filesNotUploaded());
      }),
    onSuccess: () => {
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), nativeToastOptions: { preset: 'done', haptic: 'success' } });
    },
  });
}
