import { useCallback } from 'react';

import { ReportSubmittedError } from '@/audits/team/submitted-report';
import { TeamAuditError } from '@/audits/team/team-audit-error';
import { useI18nContext } from '@/i18n/i18n-context';
import { failureToast } from '@/services/query/mutation-failure';
import { useToastController } from '@/ui';

/** For mutations that tell their failures themselves. `title` says what failed; the reason stands below it. */
export function useFailureToast() {
  const toast = useToastController();
  const { LL } = useI18nContext();
  return useCallback(
    (error: unknown, title: string) => {
      // A dialog of its own tells that.
      if (error instanceof ReportSubmittedError) return;
      // A press is all that failed: nothing of it is kept.
      const meta = { errorMessage: title, errorAdvice: LL.auth.login.error.tryAgainLater() };
      const failure = error instanceof TeamAuditError ? error : failureToast(error, meta, () => undefined);
      if (failure) toast.show(failure.title ?? title, { message: failure.message, preset: 'error' });
    },
    [toast, LL],
  );
}
