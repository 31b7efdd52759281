import { useMutation } from '@tanstack/react-query';
import { useEffect } from 'react';

import { withStoredPaths } from '@/audits/attachments/report-files';
import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { withPresentPaths } from '@/audits/reports/report-file-paths';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

import { followActiveIndex } from './active-question';
import { useAnswering } from './answering';
import { useReportForm } from './report-form';

/**
 * Brings everything to the server because the person asks for it, the files too. Its data are the answers that arrived
 * there, until the next question is shown.
 */
export function useSyncQuestionnaire() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const form = useReportForm();
  const { keeper, sender } = useAnswering();
  const uploadFiles = useUploadFiles();
  const sync = useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed() },
    mutationFn: async () => {
      await keeper.keep();
      // In cloud storage the files lie under the server's id of the report.
      const isReached = await sender.reachServer();
      const hasAllFiles = isReached && (await uploadFiles());
      const { questions } = form.getValues();
      // The network may have gone since the button was drawn.
      if (!isReached || !(await sender.send())) throw new Error(LL.errors.syncAvailableOnline());
      if (!hasAllFiles) throw new Error(LL.errors.filesNotUploaded());
      return questions;
    },
    onSuccess: () => {
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), nativeToastOptions: { preset: 'done', haptic: 'success' } });
    },
  });
  const { isSuccess, reset } = sync;
  useEffect(() => (isSuccess ? followActiveIndex(reset) : undefined), [isSuccess, reset]);
  return sync;
}

/** Gives whether all files are in cloud storage. What was entered meanwhile stays in the form. */
function useUploadFiles() {
  const form = useReportForm();
  const { keeper } = useAnswering();
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  return async () => {
    const getQuestions = () => ({ questions: form.getValues().questions });
    const { stored, failed } = await uploadAttachments(withPresentPaths(getQuestions()));
    if (stored.size > 0) {
      form.setValue(['questions'], withStoredPaths(getQuestions(), stored).questions);
      await keeper.keep();
    }
    return failed.length === 0;
  };
}
