import { type Report } from '@/domain/report';
import { type AuditType } from '@/domain/schedule';
import { type CallOptions } from '@/services/api/http-client';

import { type CachedReport, enteredFields } from './cached-report';
import { getLatestReport } from './latest-report';
import {
  getSectionKey,
  type QuestionnaireRepository,
  questionnaireRepository,
  type ReportAddress,
  type Submission,
} from './questionnaire-repository';
import { getFingerprint, isSame } from './same-content';

/** A section of a team audit is a report of its own on the phone. */
export interface ReportKey {
  firebaseReportID: string;
  auditType?: AuditType;
  sectionIndex?: number;
}

/** How a form stands beside its report on the phone. */
export type ReportCacheStatus = 'saved' | 'not saved' | 'error';

/** The phone's copy, with a note of what the server has now. */
function withServerSeen(latest: CachedReport, onServer: CachedReport | null | undefined): CachedReport {
  const { phoneTimes } = latest;
  if (!phoneTimes || !onServer) return latest;
  const seen = {
    confirmed: getFingerprint(onServer.questions),
    overtaken: phoneTimes.unanswered?.length ?? 0,
    serverUpdatedAt: onServer.datetimeUpdated ?? phoneTimes.serverUpdatedAt,
  };
  return { ...latest, phoneTimes: { ...phoneTimes, ...seen } };
}

/**
 * The way to reports for all others, on the phone and on the server. Writes to the phone are visible at once; whoever tells
 * the person that they are kept awaits them.
 */
export class ReportService {
  constructor(private readonly reports: QuestionnaireRepository = questionnaireRepository) {}

  getCacheKey({ firebaseReportID, sectionIndex, auditType = 'single' }: ReportKey): string {
    return auditType === 'team' && sectionIndex !== undefined
      ? getSectionKey(firebaseReportID, sectionIndex)
      : firebaseReportID;
  }

  /** The way back from `getCacheKey`. Of all ids, only that of a team's report holds two "_". */
  getReportKey(cacheKey: string): ReportKey {
    const [, firebaseReportID, sectionIndex] = /^([^_]+_[^_]+_[^_]+)-(\d+)$/.exec(cacheKey) ?? [];
    return firebaseReportID
      ? { firebaseReportID, sectionIndex: Number(sectionIndex), auditType: 'team' }
      : { firebaseReportID: cacheKey };
  }

  getCache(key: ReportKey): CachedReport | undefined {
    return this.reports.getQuestionnaireCache(this.getCacheKey(key));
  }

  hasCache(key: ReportKey): boolean {
    return this.reports.hasQuestionnaireCache(this.getCacheKey(key));
  }

  setCache({ value, ...key }: ReportKey & { value: CachedReport }): Promise<void> {
    return this.reports.setQuestionnaireCache(this.getCacheKey(key), value);
  }

  updateCache({ value, ...key }: ReportKey & { value: Partial<CachedReport> }): Promise<void> {
    return this.reports.updateQuestionnaireCache(this.getCacheKey(key), value);
  }

  /** The id under which a report is known now: one that was begun without a network gets the server's. */
  getPresentID(firebaseReportID: string): string {
    return this.reports.getPresentKey(firebaseReportID);
  }

  removeCache(key: ReportKey): void {
    this.reports.removeQuestionnaireCache(this.getCacheKey(key));
  }

  /** Waits until the store has what was written or removed: only then does it outlast the app. */
  settled(key: ReportKey): Promise<void> {
    return this.reports.settled(this.getCacheKey(key));
  }

  /** By their cache keys. Reads them all. */
  getAllCaches(): Record<string, CachedReport> {
    return this.reports.getAllQuestionnairesFromCache();
  }

  /** Reads none of them. */
  listCacheKeys(): string[] {
    return Object.keys(this.reports.getQuestionnaireIndexes());
  }

  /** Told the cache key of each report that was written, moved or removed. Gives the operation that ends it. */
  follow(notify: Parameters<QuestionnaireRepository['follow']>[0]): () => void {
    return this.reports.follow(notify);
  }

  noteTimes(key: ReportKey, times: Parameters<QuestionnaireRepository['noteTimes']>[1]): Promise<void> {
    return this.reports.noteTimes(this.getCacheKey(key), times);
  }

  /** The old entry goes only after the store has confirmed the new one. */
  changeID(firebaseReportID: string, newID: string): Promise<void> {
    return this.reports.changeQuestionnaireCacheKey(firebaseReportID, newID);
  }

  /** As the server has it. The phone keeps nothing of it. */
  async fetchReport(of: ReportAddress, options?: CallOptions): Promise<Report> {
    const data = await this.reports.getQuestionnaire(of, options);
    if (!data?.report) throw new Error('Failed to get questionnaire: The reply holds none');
    return data.report;
  }

  submitReport(submission: Submission) {
    return this.reports.submitQuestionnaire(submission);
  }

  /** Saves a report on the server by its new id, while the phone still knows it by the old one. */
  async saveUnderNewID(
    firebaseReportID: string,
    { payload, ...of }: ReportAddress & { payload: CachedReport },
  ): Promise<Report> {
    const fingerprint = getFingerprint(payload.questions);
    await this.reports.noteSave(firebaseReportID, fingerprint);
    const report = await this.reports.updateQuestionnaire({ ...of, payload });
    if (!report) throw new Error('Failed to update server report');
    await this.reports.setServerTime(firebaseReportID, report.datetimeUpdated, fingerprint);
    return report;
  }

  getCacheStatus({
    report,
    ...key
  }: ReportKey & { report?: Pick<CachedReport, 'datetimeUpdated'> | null }): ReportCacheStatus {
    const cached = this.getCache(key);
    if (!cached || !report?.datetimeUpdated) return 'not saved';
    const ahead = Date.parse(report.datetimeUpdated) - Date.parse(cached.datetimeUpdated ?? '');
    if (ahead === 0) return 'error';
    return ahead < 0 ? 'saved' : 'not saved';
  }

  getLatestReport = getLatestReport;

  /** Puts the latest copy on the phone. That of the server comes first. */
  async keepLatestReport({
    copies,
    ...key
  }: ReportKey & { copies: (CachedReport | null | undefined)[] }): Promise<CachedReport> {
    const value = withServerSeen(getLatestReport(copies), copies[0]);
    await this.setCache({ ...key, value });
    return value;
  }

  /**
   * Puts the latest copy of a single audit on the phone and on the server, whose copy comes first. The phone keeps it when
   * the server fails.
   */
  async useLatestReport(
    firebaseReportID: string,
    siteID: string,
    copies: (CachedReport | null | undefined)[],
  ): Promise<CachedReport> {
    const latest = await this.keepLatestReport({ firebaseReportID, copies });
    // Sent back, the server's own copy could undo what somebody else is saving just now.
    const isNews = enteredFields.some((field) => !isSame(latest[field], copies[0]?.[field]));
    if (isNews) await this.reports.updateQuestionnaire({ siteID, firebaseReportID, payload: latest });
    return { ...latest, phoneTimes: this.getCache({ firebaseReportID })?.phoneTimes };
  }
}

export const reportService = new ReportService();
