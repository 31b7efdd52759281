import { hasUnsentEntries } from '@/audits/reports/cached-report';
import { settledSaves } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { keyOfSection, noteClaim } from '@/audits/team/take-section';
import { findSection, isOwnSubmission } from '@/audits/team/team-sections';

import { openReport } from './open-report';

/**
 * Brings to the server what a section got while there was no network. Somebody may have emptied or taken it since, so the
 * server is asked first whose it is.
 */
export async function sendLeftBehind(reportID: string, index: number): Promise<void> {
  // What is on its way isn't left behind.
  await settledSaves(reportID);
  const report = reportService.getCache(keyOfSection(reportID, index));
  if (!report || report.phoneTimes?.isLost) return;
  const section = findSection(reportID, index);
  // Another submission is up to the person.
  if (section && isOwnSubmission(section)) return;
  if (!report.phoneTimes?.isUnclaimed) {
    if (!hasUnsentEntries(report)) return;
    // A full phone knows it until the app ends, and its answers must go all the more.
    await noteClaim(reportID, index, true).catch(() => undefined);
  }
  await openReport({ kind: 'section', teamReportID: reportID, index })?.send();
}
