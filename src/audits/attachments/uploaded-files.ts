import { deleteAttachmentByURI } from '@/services/files/local-files';

import { isStoredPath, listReportFiles, type ReportFiles } from './report-files';

/** An uploaded file also stays where it was on the phone that sent it, until its report is submitted. */
export function getLocalPath(path: string): string {
  if (!isStoredPath(path)) return path;
  const [, , siteID, , reportID, name] = path.split('/');
  return `${siteID}/${reportID}/${name}`;
}

/** After the submission: a phone that fills up takes no more photos. A file that isn't in cloud storage stays. */
export async function removeUploadedFiles(report: ReportFiles): Promise<void> {
  const uploaded = listReportFiles(report).filter(({ path }) => isStoredPath(path));
  await Promise.all(uploaded.map(({ path }) => deleteAttachmentByURI(getLocalPath(path))));
}
