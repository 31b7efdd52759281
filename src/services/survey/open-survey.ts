import { type NpsGoogleTagManagerSource, type NpsQuestionnaire } from '@/domain/nps';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

export interface OpenSurvey {
  /** Stays the same when the answers are sent again, as after a lost reply. */
  npsReportId: string;
  questionnaire: NpsQuestionnaire;
  gtmTracking: NpsGoogleTagManagerSource;
  /** ISO 8601 text. */
  startDateTime: string;
  /** Lets the person go on with what they did before. */
  onCompleted: () => void;
}

/** Stays until it is answered or dismissed, wherever the person goes meanwhile, or until the session ends. */
export const openSurveyAtom = personalCell<OpenSurvey | null>(null);

/** Closes the survey, if it is still open. */
export function endSurvey(survey: OpenSurvey): void {
  if (rootStateStore.get(openSurveyAtom) !== survey) return;
  rootStateStore.set(openSurveyAtom, null);
  survey.onCompleted();
}
