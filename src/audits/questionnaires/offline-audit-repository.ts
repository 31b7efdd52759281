import { type Dayjs, dayjs } from '@/domain/dates';
import { type Questionnaire } from '@/domain/questionnaire';
import { withoutNulls } from '@/domain/without-nulls';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type CallOptions } from '@/services/api/http-client';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { authStateRepository } from '@/services/session/auth-state';
import { storage } from '@/services/stores/storage';
import { queryWithLists } from '@/services/text';

import { StorageKey } from './storage-key';

export const offlineAuditEndpoint = {
  GET_QUESTIONNAIRE_UPDATE: '/v1.0/schedules/lite/check-questionnaire',
  FETCH_QUESTIONNAIRE_BY_IDS: (questionnaireIDs: string[]) =>
    `/v1.0/schedules/lite/questionnaire-id?${queryWithLists({ questionnaireIDs })}`,
};

/** From a `questionnaireIndexID` to the `questionnaireID` of one version. */
export type QuestionnaireMap = Record<string, string>;

export interface QuestionnaireUpdateRequest {
  /** Days, "YYYY-MM-DD". */
  query: { startDate: string; endDate: string };
  /** The versions that are held. */
  questionnaireMap: QuestionnaireMap;
  /** Also how many questionnaires are on the phone. With 0 the reply holds whole ones. */
  shouldReturnIDOnly?: boolean | number;
}

export type OfferedQuestionnaire = Pick<Questionnaire, 'questionnaireID' | 'title'>;

export interface QuestionnaireUpdate {
  /** The newest versions. */
  questionnaireMap?: QuestionnaireMap;
  newQuestionnaires?: Questionnaire[];
  /** Those that can be fetched by their ids. */
  newQuestionnaireOptions?: OfferedQuestionnaire[];
}

/** Told whole percents. */
type OnProgress = (percent: number) => void;

/** Requests that come so soon after a cancel belong to what was cancelled. */
const CANCEL_TIME = 10_000;

function read<Value>(key: string): Record<string, Value> {
  try {
    return JSON.parse(storage.getString(key) ?? '{}');
  } catch {
    observabilitySentry.logError(new Error('Failed to parse offline questionnaires'), { key });
    return {};
  }
}

/** Fails when the phone has no room. */
async function write(key: string, value: object) {
  storage.set(key, JSON.stringify(value));
  await storage.settled(key);
}

/** A server that packs its replies doesn't say how long they are: then the first data counts as all. */
const reportTo =
  (onProgress: OnProgress | undefined): CallOptions['onDownloadProgress'] =>
  ({ loaded, total }) =>
    onProgress?.(Math.min(100, Math.floor((loaded / (total || 1)) * 100)));

/** The questionnaires that were downloaded for times without a network. */
export class OfflineAuditRepository {
  private abortController = new AbortController();

  getQuestionnaireMap(): QuestionnaireMap {
    return read(StorageKey.OFFLINE_QUESTIONNAIRES_MAP);
  }

  getQuestionnaireIdByQuestionnaireIndexId(questionnaireIndexID: string): string | undefined {
    return this.getQuestionnaireMap()[questionnaireIndexID];
  }

  getQuestionnaireById(questionnaireID: string): Questionnaire | undefined {
    // Earlier versions stored what servers send as null.
    return withoutNulls(read<Questionnaire>(StorageKey.OFFLINE_QUESTIONNAIRES)[questionnaireID]);
  }

  /** Nothing before the first download. */
  getQuestionnairesLastUpdatedDateTime(): Dayjs | undefined {
    const time = storage.getString(StorageKey.OFFLINE_QUESTIONNAIRES_LAST_UPDATED_DATETIME);
    return time === undefined ? undefined : dayjs(time);
  }

  /**
   * Adds them, each as the version in use of its questionnaire. A version counts as held only once it is stored: a
   * failure comes before that, and goes to the caller.
   */
  async updateQuestionnairesToCache(questionnaires: Questionnaire[]): Promise<void> {
    const session = authStateRepository.getAbortSignal();
    const entries = questionnaires.map((questionnaire) => [questionnaire.questionnaireID, questionnaire]);
    await write(StorageKey.OFFLINE_QUESTIONNAIRES, {
      ...read(StorageKey.OFFLINE_QUESTIONNAIRES),
      ...Object.fromEntries(entries),
    });
    // The person has signed out meanwhile, and the questionnaires went with the session: none is held for the next one.
    if (session.aborted) return;
    const versions = questionnaires.map((one) => [one.questionnaireIndexID, one.questionnaireID]);
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES_LAST_UPDATED_DATETIME, dayjs().toISOString());
    await write(StorageKey.OFFLINE_QUESTIONNAIRES_MAP, {
      ...this.getQuestionnaireMap(),
      ...Object.fromEntries(versions),
    });
  }

  /** Asks the server for newer versions. */
  async getQuestionnaireUpdate(payload: QuestionnaireUpdateRequest, onProgress?: OnProgress) {
    const path = offlineAuditEndpoint.GET_QUESTIONNAIRE_UPDATE;
    return dataOf(await apiClient.client.post<QuestionnaireUpdate>(path, payload, this.options(onProgress)));
  }

  async fetchQuestionnaireByIds(questionnaireIDs: string[], onProgress?: OnProgress) {
    const path = offlineAuditEndpoint.FETCH_QUESTIONNAIRE_BY_IDS(questionnaireIDs);
    return dataOf(await apiClient.client.get<Questionnaire[]>(path, undefined, this.options(onProgress)));
  }

  /** Ends all requests for questionnaires. */
  cancelGetOfflineQuestionnaires(): void {
    this.abortController.abort();
    setTimeout(() => (this.abortController = new AbortController()), CANCEL_TIME);
  }

  private options(onProgress?: OnProgress): CallOptions {
    return { signal: this.abortController.signal, onDownloadProgress: reportTo(onProgress) };
  }
}

export const offlineAuditRepository = new OfflineAuditRepository();
