import { deleteAttachmentByURI } from '@/services/files/local-files';
import { getLocalPath, isStoredPath } from '@/services/files/stored-paths';

import { listReportFiles, type ReportFiles } from './report-files';

/** After the submission: a phone that fills up takes no more photos. A file that isn't in cloud storage stays. */
export async function removeUploadedFiles(report: ReportFiles): Promise<void> {
  const uploaded = listReportFiles(report).filter(({ path }) => isStoredPath(path));
  await Promise.all(uploaded.map(({ path }) => deleteAttachmentByURI(getLocalPath(path))));
}
