import { OpenReport } from '@/audits/answering/open-report';
import { findOpenWork } from '@/audits/answering/open-work';
import { listAllPaths } from '@/audits/attachments/report-files';
import { removeUploadedFiles } from '@/audits/attachments/uploaded-files';
import { type CachedReport, isChangedSinceSubmission } from '@/audits/reports/cached-report';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { isSame } from '@/audits/reports/same-content';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { type Report } from '@/domain/report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { deleteAttachmentByURI } from '@/services/files/local-files';
import { getLocalPath } from '@/services/files/stored-paths';

import { withoutLocalFiles } from './submission-payload';

type Slots = { path: string }[] | null | undefined;

/**
 * Whether the server has the report complete, as it was sent from here. Another phone may have submitted the same answers,
 * signed by somebody else. What the reply leaves out is no proof: the phone would throw its own away.
 */
export function isSubmittedAs(
  found: Report,
  sent: Pick<CachedReport, 'questions' | 'signatures' | 'selfieSignatures'>,
) {
  const { status, questions, signatures, selfieSignatures } = found;
  const isHeld = (slots: Slots, own: Slots) => (slots ? isSame(slots, own) : !own?.some(({ path }) => path));
  return (
    status === 'complete' &&
    isSame(questions, sent.questions) &&
    isHeld(signatures, sent.signatures) &&
    isHeld(selfieSignatures, sent.selfieSignatures)
  );
}

/** Whether the phone still has the report as it was, and nobody has opened it meanwhile. */
export function isUntouched(key: ReportKey, report: CachedReport): boolean {
  const cacheKey = reportService.getCacheKey(key);
  const isOpen = findOpenWork(OpenReport).some((open) => open.cacheKey === cacheKey);
  return !isOpen && isSame(reportService.getCache(key), report);
}

/** Takes what the server has off the phone, with its files, unless somebody opens it. Gives whether it did. */
export async function removeUntouched(key: ReportKey, report: CachedReport): Promise<boolean> {
  // The files go first: without the report, a new start would know nothing of them.
  if (isUntouched(key, report)) await removeUploadedFiles(report);
  if (!isUntouched(key, report)) return false;
  reportService.removeCache(key);
  return true;
}

/** Throws away what the server doesn't take, since it has the report complete. */
export async function discardChanges(open: OpenReport): Promise<void> {
  const report = open.getStored();
  if (!report) return;
  reportService.removeCache(open.key);
  // The list may be older, and the network gone.
  if (report.schedule) scheduleOfflineRepository.setSubmitted(report.schedule, report.totalAnswered);
  await Promise.all(listAllPaths(report).map((path) => deleteAttachmentByURI(getLocalPath(path))));
}

/**
 * For an audit that was submitted, and no answer came. When the list says that the server has it, the phone's copy goes:
 * nobody would open it again.
 */
export async function removeIfSubmitted(schedule: SiteScheduleDetail): Promise<void> {
  const { firebaseReportID = '', siteID } = schedule;
  const key = { firebaseReportID };
  const report = reportService.getCache(key);
  if (!report || !scheduleOfflineRepository.isOver(schedule)) return;
  // The list may be older than an adhoc audit.
  const found = await reportService.fetchReport({ siteID, firebaseReportID });
  const wasSent = report.phoneTimes?.submittedAt !== undefined && !isChangedSinceSubmission(report);
  // The person may have gone on without files that got lost.
  if (isSubmittedAs(found, wasSent ? withoutLocalFiles(report) : report)) await removeUntouched(key, report);
}
