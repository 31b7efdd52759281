import { type CachedReport } from '@/audits/reports/cached-report';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { type StoredPaths, withStoredPaths } from './report-files';

/**
 * Enters uploaded files in the report on the phone, so that no later attempt sends them again. Gives the report as it is
 * now, with what was entered while they were on their way; nothing when it has left the phone.
 */
export function enterStoredPaths(key: ReportKey, stored: StoredPaths): CachedReport | undefined {
  const cached = reportService.getCache(key);
  if (!cached) return undefined;
  const report = withStoredPaths(cached, stored);
  if (stored.size === 0) return report;
  const { questions, signatures, selfieSignatures } = report;
  // Without room on the phone, the report can still go.
  reportService
    .updateCache({ ...key, value: { questions, signatures, selfieSignatures } })
    .catch((error: unknown) => observabilitySentry.logError(error));
  return report;
}
