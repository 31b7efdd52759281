import { type CachedReport } from '@/audits/reports/cached-report';
import { deleteAttachmentByURI, getPathOnPhone } from '@/services/files/local-files';
import { getLocalPath, isStoredPath } from '@/services/files/stored-paths';

import { listAllPaths } from './report-files';

const placeOf = (path: string) => getPathOnPhone(getLocalPath(path));

/**
 * Runs after the submission: a phone that fills up takes no more photos. Those that were deleted since a check-out go, too.
 * A file of the report that isn't in cloud storage stays.
 */
export async function removeUploadedFiles({ checkedOut, ...report }: CachedReport): Promise<void> {
  const paths = listAllPaths(report);
  const kept = new Set(paths.filter((path) => !isStoredPath(path)).map(placeOf));
  const places = new Set([...paths, ...listAllPaths(checkedOut ?? {})].map(placeOf));
  await Promise.all([...places].filter((place) => !kept.has(place)).map(deleteAttachmentByURI));
}
