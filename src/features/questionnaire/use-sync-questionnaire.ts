import { useMutation } from '@tanstack/react-query';

import { activeQuestionIndexAtom } from '@/audits/questionnaires/questionnaire-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { useAnswering } from './answering';
import { useReportForm } from './report-form';

/** Brings everything to the server because the person asks for it. Its data are the answers that arrived there. */
export function useSyncQuestionnaire() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const form = useReportForm();
  const { keeper, sender } = useAnswering();
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed() },
    mutationFn: async () => {
      await keeper.keep();
      const { questions } = form.getValues();
      const activeIndex = rootStateStore.get(activeQuestionIndexAtom);
      // The network may have gone since the button was drawn.
      if (!(await sender.send())) throw new Error(LL.errors.syncAvailableOnline());
      return { questions, activeIndex };
    },
    onSuccess: () => {
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), nativeToastOptions: { preset: 'done', haptic: 'success' } });
    },
  });
}
