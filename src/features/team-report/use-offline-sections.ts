import { QueryObserver } from '@tanstack/react-query';
import { useEffect } from 'react';

import { sendLeftBehind } from '@/audits/answering/send-left-behind';
import { LOBBY } from '@/audits/team/lobby-address';
import { LostSectionError } from '@/audits/team/lost-section';
import { forgetSubmitted } from '@/audits/team/submit-section';
import { teamQueries } from '@/audits/team/team-queries';
import { getSections } from '@/audits/team/team-sections';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getFrontScreen } from '@/services/navigation/open-screen';
import { queryClient } from '@/services/query/query-client';

import { useFailureToast } from './use-failure-toast';
import { useLobbyAddress } from './use-lobby';

const isInFront = () => getFrontScreen().path === LOBBY;

/** Brings what was answered without a network to the server, as soon as there is one. */
export function useOfflineSections(): void {
  const { LL } = useI18nContext();
  const { reportId } = useLobbyAddress();
  const { isOffline } = useConnectivity();
  const tellFailure = useFailureToast();
  const title = LL.questionnaire.teamReport.sectionTaken.title();

  useEffect(() => {
    if (isOffline) return;
    const tell = (error: unknown) => {
      if (!(error instanceof LostSectionError)) observabilitySentry.logError(error);
      // The section's own screens have a dialog for it.
      else if (isInFront()) tellFailure(error, title);
    };
    const sendAll = () => {
      for (const { sectionIdx, isSubmitted } of getSections(reportId) ?? []) {
        if (!isSubmitted) sendLeftBehind(reportId, sectionIdx).catch(tell);
        else if (isInFront()) forgetSubmitted(reportId, sectionIdx).catch(tell);
      }
    };
    sendAll();
    // The first minutes after a gap are often bad: each list that arrives is another chance.
    const list = { ...teamQueries.sections(reportId), enabled: false, notifyOnChangeProps: ['dataUpdatedAt' as const] };
    return new QueryObserver(queryClient, list).subscribe(() => isInFront() && sendAll());
  }, [isOffline, reportId, tellFailure, title]);
}
