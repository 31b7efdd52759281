import { openReport } from '@/audits/answering/open-report';
import { refOf } from '@/audits/answering/report-ref';
import { throwSectionFailure } from '@/audits/answering/report-update';
import { getTotalAttachments } from '@/audits/attachments/report-files';
import { UploadReportAttachmentsUsecase } from '@/audits/attachments/upload-report-attachments';
import { ensureFirebaseReportID } from '@/audits/check-in/ensure-firebase-report-id';
import { type CachedReport } from '@/audits/reports/cached-report';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn, settledSaves } from '@/audits/reports/report-saves';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { CheckInRefusal } from '@/audits/schedules/schedule-repository';
import { LostSectionError } from '@/audits/team/lost-section';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { patience } from '@/services/api/patience';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

export interface SyncProgress {
  totalReports: number;
  /** Signatures and selfies count, though they go only with the submission. */
  totalAttachments: number;
  /** Reports of which the server needs nothing more. */
  uploadedReports: number;
  uploadedAttachments: number;
}

interface Options {
  user: { organizationID: string };
  /** Called after each report. */
  onProgress?: (progress: SyncProgress) => void;
  onStarted?: (totals: Pick<SyncProgress, 'totalReports' | 'totalAttachments'>) => void;
}

const FETCH_MS = 15_000;
/** After so many reports in a row without an answer, nobody should wait as long for each of the others. */
const MOST_UNANSWERED = 2;

/** The lobby of a team puts all sections on the phone, those of other people too. */
const isWorkedOn = (cacheKey: string, { status, phoneTimes }: CachedReport) =>
  ['draft', 'in-progress', 'ready-to-upload'].includes(status ?? '') &&
  (reportService.getReportKey(cacheKey).auditType !== 'team' || phoneTimes?.enteredAt !== undefined);

/**
 * False when the report was submitted, as when the reply to that was lost, or when somebody went on with it on another
 * phone. What this one holds stays here then.
 */
async function isExpectedByServer(key: ReportKey, siteID: string, report: CachedReport): Promise<boolean> {
  await settledSaves(key.firebaseReportID);
  const firebaseReportID = getFirebaseReportID(key.firebaseReportID);
  const onServer = await reportService.fetchReport({ siteID, firebaseReportID }, patience(report, FETCH_MS));
  const onPhone = reportService.getCache(key);
  const isExpected =
    onServer.status !== 'complete' &&
    // The server's copy is that of the whole team; it takes a section only from who holds it.
    (key.auditType === 'team' || reportService.getLatestReport([onServer, onPhone]) === onPhone);
  if (!isExpected) {
    observabilitySentry.logEvent('The server needs no more of a report', { ...key, status: onServer.status });
  }
  return isExpected;
}

/** Brings the reports that are being worked on to the server, before an update of the app. */
export class SyncReportWithAttachmentUseCase {
  constructor(private readonly options: Options) {}

  /** Pairs of a cache key and its report. */
  getAllInProgressReport(): [string, CachedReport][] {
    const reports = Object.entries(reportService.getAllCaches());
    return reports.filter(([cacheKey, report]) => isWorkedOn(cacheKey, report));
  }

  /** Goes on after a failure, and fails at the end when the phone alone still has something. */
  async syncAllReportWithAttachment(): Promise<void> {
    const { onStarted, onProgress } = this.options;
    const reports = this.getAllInProgressReport();
    const totals = {
      totalReports: reports.length,
      totalAttachments: reports.reduce((sum, [, report]) => sum + getTotalAttachments(report).totalAttachments, 0),
    };
    onStarted?.(totals);
    const failures: unknown[] = [];
    let [uploadedReports, uploadedAttachments, unanswered] = [0, 0, 0];
    for (const [cacheKey] of reports) {
      let reportId = cacheKey;
      try {
        reportId = await ensureFirebaseReportID(cacheKey);
        // Somebody may have gone on with this report while those before it were sent.
        const report = reportService.getCache(reportService.getReportKey(reportId));
        await this.syncReportWithAttachment({ reportId, report, onProgress: () => uploadedAttachments++ });
        uploadedReports += 1;
        unanswered = 0;
      } catch (error) {
        // Somebody else has it now. What this phone holds of it stays here.
        if (error instanceof LostSectionError) continue;
        // The server won't ever take it, and it must not keep the old version of the app for that.
        if (error instanceof CheckInRefusal) {
          observabilitySentry.logEvent('The server refuses a report that was begun offline', { reportId });
          continue;
        }
        failures.push(error);
        unanswered = error instanceof NoAnswerError ? unanswered + 1 : 0;
        observabilitySentry.logError(error, { reportId });
      }
      onProgress?.({ ...totals, uploadedReports, uploadedAttachments });
      const isCutOff = unanswered === MOST_UNANSWERED || connectivityStateRepository.getEnabledOfflineMode();
      if (failures.length > 0 && isCutOff) break;
    }
    if (failures.length > 0) throw new Error('Reports failed to synchronise', { cause: failures[0] });
  }

  /**
   * Gives the report as it was sent, or nothing when there was nothing to send. Fails after the rest has arrived when a
   * file didn't, unless the phone no longer has it.
   */
  async syncReportWithAttachment({
    reportId,
    report,
    onProgress,
  }: {
    /** Its cache key. */
    reportId: string;
    report: CachedReport | undefined;
    /** Called for each file that is in cloud storage. */
    onProgress?: () => void;
  }): Promise<CachedReport | undefined> {
    const key = reportService.getReportKey(reportId);
    const openedReport = openReport(refOf(key));
    if (!report?.questions?.length || !openedReport) return undefined;
    const { siteID } = openedReport;
    return openedReport.during(async () => {
      if (!(await isExpectedByServer(key, siteID, report))) return undefined;
      // One that was taken without a network: the server must know that first.
      if (key.auditType === 'team') await openedReport.getServerID();
      const { organizationID } = this.options.user;
      const usecase = new UploadReportAttachmentsUsecase({ organizationID, onProgress });
      // Photos may still be made smaller.
      await openedReport.settled();
      const { questions } = openedReport.form.getValues();
      const { failed } = await openedReport.upload({ questions }, (files) => usecase.upload(files));
      const sent = await saveInTurn(key.firebaseReportID, async () => {
        const payload = openedReport.getStored();
        if (payload) {
          await questionnaireUsecase.updateQuestionnaire({ ...key, siteID, payload }).catch((error: unknown) => {
            throwSectionFailure(key, error);
            throw error;
          });
        }
        return payload;
      });
      if (sent && failed.some(({ isGone }) => !isGone)) throw new Error('Files of a report failed to upload');
      return sent;
    });
  }
}
