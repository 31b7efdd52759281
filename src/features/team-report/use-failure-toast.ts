import { useCallback } from 'react';

import { ReportSubmittedError } from '@/audits/team/submitted-report';
import { TeamAuditError } from '@/audits/team/team-audit-error';
import { failureToast } from '@/services/query/mutation-failure';
import { useToastController } from '@/ui';

/** For mutations that tell their failures themselves. `title` says what failed; the reason stands below it. */
export function useFailureToast() {
  const toast = useToastController();
  return useCallback(
    (error: unknown, title: string) => {
      // A dialog of its own tells that.
      if (error instanceof ReportSubmittedError) return;
      const failure =
        error instanceof TeamAuditError ? error : failureToast(error, { errorMessage: title }, () => undefined);
      if (failure) toast.show(failure.title ?? title, { message: failure.message, preset: 'error' });
    },
    [toast],
  );
}
