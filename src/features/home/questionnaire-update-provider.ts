import { useQuestionnaireUpdateController } from '@/audits/offline/questionnaire-update-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

/** While the home area is open, the day's questionnaires get on the phone. */
export function QuestionnaireUpdateProvider() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  useQuestionnaireUpdateController({
    onDownloaded: () => toast.show(LL.questionnaire.toast.successDownload(), { preset: 'success' }),
  });
  return null;
}
