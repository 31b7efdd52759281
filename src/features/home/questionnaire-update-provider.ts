import { useQuestionnaireUpdateController } from '@/audits/offline/questionnaire-update-controller';

/** While the home area is open, the day's questionnaires get on the phone. */
export function QuestionnaireUpdateProvider() {
  useQuestionnaireUpdateController();
  return null;
}
