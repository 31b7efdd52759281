import { useEffect } from 'react';

import { openReport } from '@/audits/answering/open-report';
import { LostSectionError } from '@/audits/team/lost-section';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { useFailureToast } from './use-failure-toast';
import { useAuditor, useLobbyAddress, useSections } from './use-lobby';

/** Brings what was answered without a network to the server, as soon as there is one. */
export function useOfflineSections(): void {
  const { reportId, siteID } = useLobbyAddress();
  const { isOffline } = useConnectivity();
  const { userID } = useAuditor(reportId);
  const { data: sections = [] } = useSections(reportId);
  const tellFailure = useFailureToast();
  const own = sections.filter(({ _offlineCheckInBy }) => userID && _offlineCheckInBy === userID);
  const indexes = own.map(({ sectionIdx }) => sectionIdx).join();

  useEffect(() => {
    if (isOffline || !indexes) return;
    for (const index of indexes.split(',').map(Number)) {
      const report = openReport({ kind: 'section', teamReportID: reportId, index });
      report?.reachBy({ siteID, ensureServerID: async (id) => id });
      report?.send().catch((error: unknown) => {
        if (error instanceof LostSectionError) tellFailure(error, '');
        else observabilitySentry.logError(error);
      });
    }
  }, [isOffline, indexes, reportId, siteID, tellFailure]);
}
