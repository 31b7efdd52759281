import { type Questionnaire } from '@/domain/questionnaire';
import apiClient from '@/services/api/api-client';
import { failureText } from '@/services/api/envelope';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { storage } from '@/services/stores/storage';

import { StorageKey } from './storage-key';

export const offlineAuditEndpoint = {
  GET_QUESTIONNAIRE_UPDATE: '/v1.0/schedules/lite/check-questionnaire',
};

/** From a `questionnaireIndexID` to the `questionnaireID` of one version. */
export type QuestionnaireMap = Record<string, string>;

export interface QuestionnaireUpdateRequest {
  /** Days, "YYYY-MM-DD". */
  query: { startDate: string; endDate: string };
  /** The versions that are held. */
  questionnaireMap: QuestionnaireMap;
}

export interface QuestionnaireUpdate {
  /** The newest versions. */
  questionnaireMap?: QuestionnaireMap;
}

function read<Value>(key: string): Record<string, Value> {
  try {
    return JSON.parse(storage.getString(key) ?? '{}');
  } catch {
    observabilitySentry.logError(new Error('Failed to parse offline questionnaires'), { key });
    return {};
  }
}

/** The questionnaires that were downloaded for times without a network. */
export class OfflineAuditRepository {
  getQuestionnaireIdByQuestionnaireIndexId(questionnaireIndexID: string): string | undefined {
    return read<string>(StorageKey.OFFLINE_QUESTIONNAIRES_MAP)[questionnaireIndexID];
  }

  getQuestionnaireById(questionnaireID: string): Questionnaire | undefined {
    return read<Questionnaire>(StorageKey.OFFLINE_QUESTIONNAIRES)[questionnaireID];
  }

  /** Asks the server for newer versions. */
  async getQuestionnaireUpdate(payload: QuestionnaireUpdateRequest): Promise<QuestionnaireUpdate | undefined> {
    const reply = await apiClient.client.post<QuestionnaireUpdate>(
      offlineAuditEndpoint.GET_QUESTIONNAIRE_UPDATE,
      payload,
    );
    if (reply.problem) throw new Error(failureText(reply.data) ?? '');
    return reply.data?.data;
  }
}

export const offlineAuditRepository = new OfflineAuditRepository();
