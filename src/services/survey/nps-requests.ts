import { getResponseDetails, listPages, type NpsAnswers, type NpsQuestionnaire } from '@/domain/nps';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { patience } from '@/services/api/patience';
import { deviceRepository } from '@/services/device/device-info';
import { type AuthedUser } from '@/services/users/authed-user';

import { type OpenSurvey } from './open-survey';

export const npsEndpoint = {
  GET_NPS_QUESTIONNAIRE: '/v1.0/nps/npsQuestionnaire',
  TRIGGER_NPS: '/v1.0/nps/triggerNps',
  NPS_REPORT: '/v1.0/nps/nps-report',
};

/** Nobody waits for longer. */
const LONGEST_MS = 15_000;

export class NpsRepository {
  private readonly client = apiClient.client;

  /** There is one in Indonesian, and one for everybody else. */
  async getQuestionnaire(language: string) {
    const query = { type: 'nps', ...(language === 'id' && { lang: 'bahasa' }) };
    const reply = await this.client.get<NpsQuestionnaire>(npsEndpoint.GET_NPS_QUESTIONNAIRE, query);
    return dataOf(reply, 'No survey');
  }

  async trigger(body: object) {
    const reply = await this.client.post<{ triggerNps?: boolean }>(npsEndpoint.TRIGGER_NPS, body);
    return dataOf(reply);
  }

  /** An answered survey, or that it was dismissed. */
  async report(body: object) {
    return dataOf(await this.client.post(npsEndpoint.NPS_REPORT, body, patience(body, LONGEST_MS)));
  }
}

export const npsRepository = new NpsRepository();

async function getDeviceDetails() {
  const { uuid, phoneOS, phoneOSVersion, binaryVersion } = await deviceRepository.getDeviceInfo();
  return {
    browserType: '',
    deviceId: uuid,
    ipAddress: '',
    osType: phoneOS,
    osVersion: phoneOSVersion,
    softwareVersion: binaryVersion,
  };
}

async function getRespondent({ organizationID, userID }: AuthedUser) {
  return { organizationID, respondentId: userID, deviceDetails: await getDeviceDetails() };
}

export class NpsUsecase {
  /** Nothing when the person isn't to be asked now. */
  async getDueQuestionnaire(user: AuthedUser): Promise<NpsQuestionnaire | undefined> {
    const reply = await npsRepository.trigger(await getRespondent(user));
    if (reply?.triggerNps !== true) return undefined;
    const questionnaire = await npsRepository.getQuestionnaire(user.language);
    return listPages(questionnaire?.questions ?? [], {}).length > 0 ? questionnaire : undefined;
  }

  async dismiss(user: AuthedUser) {
    return npsRepository.report({ ...(await getRespondent(user)), actionType: 'dismissed' });
  }

  async submitReport(user: AuthedUser, survey: OpenSurvey, answers: NpsAnswers) {
    const { questionnaire, npsReportId, startDateTime, gtmTracking } = survey;
    return npsRepository.report({
      respondentEmail: user.email,
      respondentRole: user.role,
      ...(await getRespondent(user)),
      responseDetails: getResponseDetails(questionnaire.questions, answers),
      actionType: 'submitted',
      originatedFrom: 'Mobile App',
      submittedDate: new Date().toISOString(),
      npsReportId,
      startDate: startDateTime,
      gtmTracking,
      questionnaireId: questionnaire.questionnaireID,
    });
  }
}

export const npsUsecase = new NpsUsecase();
