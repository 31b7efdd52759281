import { useEffect, useMemo } from 'react';

import { openReport } from '@/audits/answering/open-report';
import { LOBBY } from '@/audits/team/lobby-address';
import { LostSectionError } from '@/audits/team/lost-section';
import { isUnclaimed } from '@/audits/team/take-section';
import { type TeamSection } from '@/audits/team/team-records';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getFrontScreen } from '@/services/navigation/open-screen';

import { useFailureToast } from './use-failure-toast';
import { useLobbyAddress, useSections } from './use-lobby';

const none: TeamSection[] = [];

/** Brings what was answered without a network to the server, as soon as there is one. */
export function useOfflineSections(): void {
  const { reportId } = useLobbyAddress();
  const { isOffline } = useConnectivity();
  const { data: sections = none } = useSections(reportId);
  const tellFailure = useFailureToast();
  const indexes = useMemo(
    () =>
      sections
        .map(({ sectionIdx }) => sectionIdx)
        .filter((index) => isUnclaimed(reportId, index))
        .join(),
    [reportId, sections],
  );

  useEffect(() => {
    if (isOffline || !indexes) return;
    for (const index of indexes.split(',').map(Number)) {
      const report = openReport({ kind: 'section', teamReportID: reportId, index });
      report?.send().catch((error: unknown) => {
        if (!(error instanceof LostSectionError)) observabilitySentry.logError(error);
        // The section's own screens have a dialog for it.
        else if (getFrontScreen().path === LOBBY) tellFailure(error, '');
      });
    }
  }, [isOffline, indexes, reportId, tellFailure]);
}
