import { useCallback } from 'react';

import { ReportSubmittedError } from '@/audits/team/submitted-report';
import { TeamAuditError } from '@/audits/team/team-audit-error';
import { RefusalError } from '@/services/api/refusal-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { failureToast } from '@/services/query/mutation-failure';
import { useToastController } from '@/ui';

/**
 * For mutations that tell their failures themselves. `title` says what failed; the reason stands below it. With `details`,
 * what nobody expected is reported too.
 */
export function useFailureToast() {
  const toast = useToastController();
  return useCallback(
    (error: unknown, title: string, details?: Record<string, unknown>) => {
      // A dialog of its own tells that.
      if (error instanceof ReportSubmittedError) return;
      // These have left a trail, and the server's words may name a person.
      const isExpected = error instanceof TeamAuditError || error instanceof RefusalError;
      if (details && !isExpected) observabilitySentry.logError(error, details);
      const failure =
        error instanceof TeamAuditError ? error : failureToast(error, { errorMessage: () => title }, () => undefined);
      if (failure) toast.show(failure.title ?? title, { message: failure.message, preset: 'error' });
    },
    [toast],
  );
}
