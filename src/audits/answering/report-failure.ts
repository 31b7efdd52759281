import { listReportFiles } from '@/audits/attachments/report-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type ReportKey } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { safely } from '@/services/error-reports/safely';
import { isStoredPath } from '@/services/files/stored-paths';

import { type EntryForm } from './entry-form';

interface OpenReport {
  key: ReportKey;
  form: EntryForm<CachedReport>;
}

/**
 * For whoever has to explain later why a report didn't go. A failure of the network isn't reported by itself: `what` failed
 * then stands in the trail of the next error.
 */
export function logReportFailure(what: string, { key, form }: OpenReport, error: unknown, errorType?: string): void {
  safely(() => {
    const report = form.getValues();
    const files = listReportFiles(report);
    const details = {
      ...key,
      files: files.length,
      filesNotSent: files.filter(({ path }) => !isStoredPath(path)).length,
      checkInAt: report.checkInAt,
      dateTimeIn: report.datetimeIn,
    };
    observabilitySentry.logEvent(what, details, 'error');
    observabilitySentry.logError(error, { ...details, ...(errorType && { error_type: errorType }) });
  });
}
