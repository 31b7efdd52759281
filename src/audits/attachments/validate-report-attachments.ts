/*
 * Looks for each file that a report lists and fails with those that are nowhere.
 */
import { isLocalFileExist } from '@/services/files/local-files';
import { isStoredPath } from '@/services/files/stored-paths';

import { listReportFiles, type ReportFile, type ReportFiles } from './report-files';

export class ValidateReportAttachmentsError extends Error {
  override readonly name = 'ValidateReportAttachmentsError';

  /**
   * Entries keep the report's order, with kind and position to find their place.
   */
  constructor(readonly missing: ReportFile[]) {
    super('Error validating report attachments');
  }
}

/** Whatever isn't in cloud storage must be on the phone. Fails with a `ValidateReportAttachmentsError`. */
export async function validateReportAttachments(report: ReportFiles): Promise<void> {
  const all = listReportFiles(report);
  // A stored path passes without a request to the storage. `Promise.all` keeps the order, so
  // `isThere[index]` belongs to `all[index]`.
  const isThere = await Promise.all(all.map(({ path }) => isStoredPath(path) || isLocalFileExist(path)));
  const missing = all.filter((_, index) => !isThere[index]);
  if (missing.length) throw new ValidateReportAttachmentsError(missing);
}
