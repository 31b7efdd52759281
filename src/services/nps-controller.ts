import { useEffect } from 'react';

import { type NpsGoogleTagManagerSource, type NpsQuestionnaire } from '@/domain/nps';
import { within } from '@/services/api/patience';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { sendBehind } from '@/services/query/send-behind';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { getAuthedUser } from '@/services/users/signed-in-user';

import { npsUsecase } from './survey/nps-requests';
import { endSurvey, openSurveyAtom } from './survey/open-survey';

/** Milliseconds after a press. On a line that hangs, the person goes on without a survey. */
const PATIENCE = 3_000;

interface Asked {
  userID: string | null;
  /** Never fails: who can't be asked isn't. */
  questionnaire: Promise<NpsQuestionnaire | undefined>;
}

/** What the next `trigger` uses up: whoever has just answered isn't asked again on the same screen. */
let asked: Asked | undefined;

function ask(): Asked {
  const user = getAuthedUser();
  const isAsking = user && !connectivityStateRepository.getEnabledOfflineMode();
  return {
    userID: authStateRepository.getUserId(),
    questionnaire: isAsking
      ? npsUsecase.getDueQuestionnaire(user).catch((error: unknown) => {
          observabilitySentry.logEvent('No survey', { reason: String(error) });
          return undefined;
        })
      : Promise.resolve(undefined),
  };
}

/** Now and then asks people how satisfied they are. The back end decides when. */
export const npsController = {
  /** For a screen whose work ends with `trigger`: finds out meanwhile whether a survey is due, so that nobody waits for that. */
  useTriggerWithEffect(): void {
    useEffect(() => {
      asked = ask();
    }, []);
  },

  /** Asks now, if a survey is due. The person goes on with `onCompleted`: after the survey, or at once without one. */
  async trigger(gtmTracking: NpsGoogleTagManagerSource, onCompleted: () => void = () => undefined): Promise<void> {
    const startDateTime = new Date().toISOString();
    const { userID, questionnaire: answer } = asked?.userID === authStateRepository.getUserId() ? asked : ask();
    asked = undefined;
    const questionnaire = await within(PATIENCE, answer).catch(() => undefined);
    if (userID !== authStateRepository.getUserId()) return;
    if (!questionnaire || rootStateStore.get(openSurveyAtom)) {
      onCompleted();
      return;
    }
    const npsReportId = crypto.randomUUID();
    rootStateStore.set(openSurveyAtom, { npsReportId, questionnaire, gtmTracking, startDateTime, onCompleted });
  },

  /** Closes the survey at once. The back end hears of it when there is a network. */
  dismiss(): void {
    const survey = rootStateStore.get(openSurveyAtom);
    const user = getAuthedUser();
    if (!survey) return;
    endSurvey(survey);
    if (user) void sendBehind(() => npsUsecase.dismiss(user), { skipGlobalError: true });
  },
};
