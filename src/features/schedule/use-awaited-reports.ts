import { useEffect } from 'react';

import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

async function removeSubmitted(): Promise<void> {
  const awaited = reportOfflineUseCase.listAwaited();
  if (awaited.length === 0 || connectivityStateRepository.getEnabledOfflineMode()) return;
  const { removeIfSubmitted } = await import('@/audits/submission/remove-submitted');
  await Promise.all(awaited.map(removeIfSubmitted));
}

/** Each list that comes may tell that a submission without an answer has arrived. `listedAt`: when the last one came. */
export function useAwaitedReports(listedAt: number): void {
  useEffect(() => {
    // The next list is another chance.
    removeSubmitted().catch((error: unknown) => observabilitySentry.logError(error));
  }, [listedAt]);
}
