import { type CachedReport } from '@/audits/reports/cached-report';

import { listReportFiles } from './report-files';

/** The file's name up to its first ".": it stays when the file moves. */
export const getAttachmentMetadataKey = (path: string): string => path.split('/').at(-1)!.split('.')[0]!;

/** What a submission says of the report's files, and of no others. */
export function getAttachmentMetadata(
  report: Pick<CachedReport, 'questions' | 'signatures' | 'selfieSignatures' | 'attachmentDetails'>,
): Record<string, { uri: string; createdAt: string }> {
  const entries = listReportFiles(report).flatMap(({ path }) => {
    const key = getAttachmentMetadataKey(path);
    const createdAt = report.attachmentDetails?.[key]?.createdAt;
    return createdAt === undefined ? [] : [[key, { uri: path, createdAt }] as const];
  });
  return Object.fromEntries(entries);
}
