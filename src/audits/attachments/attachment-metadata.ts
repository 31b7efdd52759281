import { type AttachmentDetails, type CachedReport } from '@/audits/reports/cached-report';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { listReportFiles } from './report-files';

/** The file's name up to its first ".": it stays when the file moves. */
export const getAttachmentMetadataKey = (path: string): string => path.split('/').at(-1)!.split('.')[0]!;

/** Kept with the report on the phone, so that they survive a restart and go where it goes. */
function change(report: ReportKey, update: (details: Record<string, AttachmentDetails>) => void): void {
  const cached = reportService.getCache(report);
  if (!cached) return;
  const attachmentDetails = { ...cached.attachmentDetails };
  update(attachmentDetails);
  // A file counts more than the time when it was made.
  const onFailure = (error: unknown) => observabilitySentry.logError(error);
  try {
    reportService.updateCache({ ...report, value: { attachmentDetails } }).catch(onFailure);
  } catch (error) {
    onFailure(error);
  }
}

export const addAttachmentMetadata = (report: ReportKey, path: string, details: AttachmentDetails): void =>
  change(report, (all) => {
    all[getAttachmentMetadataKey(path)] = details;
  });

export const removeAttachmentMetadata = (report: ReportKey, path: string): void =>
  change(report, (all) => {
    delete all[getAttachmentMetadataKey(path)];
  });

/** What a submission says of the report's files, and of no others. */
export function getAttachmentMetadata(
  report: Pick<CachedReport, 'questions' | 'signatures' | 'selfieSignatures' | 'attachmentDetails'>,
): Record<string, AttachmentDetails & { uri: string }> {
  const entries = listReportFiles(report).flatMap(({ path }) => {
    const key = getAttachmentMetadataKey(path);
    const details = report.attachmentDetails?.[key];
    return details ? [[key, { uri: path, ...details }] as const] : [];
  });
  return Object.fromEntries(entries);
}
