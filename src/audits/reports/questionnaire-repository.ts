import { type Report } from '@/domain/report';
import { type AuditType } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { dataOf } from '@/services/api/data-of';
import { type CallOptions } from '@/services/api/http-client';
import { patience } from '@/services/api/patience';
import { RefusalError } from '@/services/api/refusal-error';
import { withRequestID } from '@/services/api/request-id';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { type CachedReport, withoutPhoneTimes } from './cached-report';
import { QuestionnaireCacheRepository } from './questionnaire-cache-repository';
import { questionnaireEndpoint } from './report-endpoint';
import { withPresentPaths } from './report-file-paths';
import { getFingerprint } from './same-content';

export interface ReportAddress {
  siteID: string;
  firebaseReportID: string;
}

/** Answers on their way to the server. */
export interface ReportUpdate extends ReportAddress {
  auditType?: AuditType;
  sectionIndex?: number;
  payload: Partial<CachedReport> & { sectionIndex?: number };
  isSubmitted?: boolean;
  /** Names a change that does harm when it is repeated. */
  requestID?: string;
}

export interface Submission extends ReportAddress {
  payload: object;
  /** Whether the server has it. */
  isMade: () => Promise<boolean>;
  /** The same one was sent before, and got no answer. */
  isRepeated: boolean;
}

/** The report is safe without notes about its saves, and a refused write has been reported. */
const ignore = () => undefined;

/** One save goes at a time: one that hangs must not hold up the others. */
const SAVE_MS = 15_000;
/** The server makes the report's documents and sends its mails. */
const SUBMISSION_MS = 60_000;

/** A team's report is known by its site's id and the server's id, joined by "_"; the server's own holds one "_". */
export function getFirebaseReportID(id: string): string {
  const [, first, second] = id.split('_');
  return second === undefined ? id : `${first}_${second}`;
}

/** The site of a team's report, by the report's id. */
export const getSiteID = (teamReportID: string) => teamReportID.split('_')[0]!;

/** The key of a section's report in the phone's store. */
export const getSectionKey = (teamReportID: string, index: number) => `${teamReportID}-${index}`;

/** Reports on the phone and on the server. */
export class QuestionnaireRepository extends QuestionnaireCacheRepository {
  private readonly client = apiClient.client;

  async getQuestionnaire(of: ReportAddress, options?: CallOptions) {
    const path = questionnaireEndpoint.GET_QUESTIONNAIRE(of);
    const reply = await this.client.get<{ report: Report }>(path, undefined, options);
    return dataOf(reply, `Failed to get questionnaire: ${reply.problem}`);
  }

  /** Gives the whole saved report. Without questions nothing is sent. */
  async updateQuestionnaire({ payload, ...of }: ReportUpdate) {
    if (payload.questions?.length === 0) return undefined;
    const { signatures, selfieSignatures, emailTargets, ...others } = withPresentPaths(withoutPhoneTimes(payload));
    const body = {
      ...others,
      ...(signatures?.length && { signatures }),
      ...(selfieSignatures?.length && { selfieSignatures }),
      ...(emailTargets?.length && { emailTargets }),
    };
    const fingerprint = body.questions && getFingerprint(body.questions);
    if (fingerprint) this.noteSave(of.firebaseReportID, fingerprint).catch(ignore);
    const path = questionnaireEndpoint.UPDATE_QUESTIONNAIRE(of);
    const reply = await this.client.put<Report>(path, body, patience(body, SAVE_MS));
    const report = dataOf(reply, `Failed to update questionnaire: ${reply.problem}`);
    this.setServerTime(of.firebaseReportID, report?.datetimeUpdated, fingerprint).catch(ignore);
    return report;
  }

  async updateTeamQuestionnaireSection({ payload, sectionIndex, isSubmitted, requestID, ...of }: ReportUpdate) {
    if (payload.questions?.length === 0) throw new Error('Questions are required');
    if (sectionIndex === undefined) throw new Error('Section ID is required');
    const path = questionnaireEndpoint.UPDATE_TEAM_QUESTIONNAIRE_SECTION({
      siteID: of.siteID,
      firebaseReportID: getFirebaseReportID(of.firebaseReportID),
    });
    const { questions } = withPresentPaths(payload);
    const body = { questions, sectionIndex: payload.sectionIndex, sectionIdx: Number(sectionIndex), isSubmitted };
    const cacheKey = getSectionKey(of.firebaseReportID, sectionIndex);
    const fingerprint = questions && getFingerprint(questions);
    if (fingerprint) this.noteSave(cacheKey, fingerprint).catch(ignore);
    const options = { ...patience(body, SAVE_MS), ...(requestID && withRequestID(requestID)) };
    const reply = await this.client.patch<Report>(path, body, options);
    try {
      const report = dataOf(reply, `Failed to update team questionnaire section: ${reply.problem}`);
      this.setServerTime(cacheKey, report?.datetimeUpdated, fingerprint).catch(ignore);
      return report;
    } catch (error) {
      if (error instanceof RefusalError && fingerprint) this.forgetSave(cacheKey, fingerprint).catch(ignore);
      throw error;
    }
  }

  /**
   * What comes after the submission is a correction, so the same one again changes nothing. Gives what the server made of it,
   * and nothing when only `isMade` tells that it has arrived. See `confirmed`.
   */
  async submitQuestionnaire({ payload, isMade, isRepeated, ...of }: Submission) {
    const path = questionnaireEndpoint.SUBMIT_QUESTIONNAIRE(of);
    const send = async (sameRequest: CallOptions) => {
      const options = { ...patience(payload, SUBMISSION_MS), ...sameRequest };
      const reply = await this.client.post<Record<string, unknown>>(path, payload, options);
      const payoff = dataOf(reply, `Failed to submit questionnaire: ${reply.problem}`);
      if (!payoff) throw new Error('Failed to submit questionnaire: No response data');
      return payoff;
    };
    return confirmed(send, isMade, isRepeated);
  }
}

export const questionnaireRepository = new QuestionnaireRepository({
  storage,
  getUserID: lastSignedInUser.get,
  observability: observabilitySentry,
});
