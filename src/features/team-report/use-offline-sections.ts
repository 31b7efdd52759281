import { QueryObserver } from '@tanstack/react-query';
import { useEffect } from 'react';

import { sendLeftBehind } from '@/audits/answering/send-left-behind';
import { forgetSubmitted } from '@/audits/submission/submit-section';
import { LOBBY } from '@/audits/team/lobby-address';
import { LostSectionError } from '@/audits/team/lost-section';
import { teamQueries } from '@/audits/team/team-queries';
import { type TeamSection } from '@/audits/team/team-records';
import { getSections, isOwnSubmission } from '@/audits/team/team-sections';
import { useI18nContext } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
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
    const refused = new Set<number>();
    const send = async (section: TeamSection) => {
      const { sectionIdx } = section;
      try {
        if (isOwnSubmission(section)) await forgetSubmitted(reportId, sectionIdx);
        else if (!refused.has(sectionIdx)) await sendLeftBehind(reportId, sectionIdx);
      } catch (error) {
        if (error instanceof RefusalError) refused.add(sectionIdx);
        if (!(error instanceof LostSectionError)) observabilitySentry.logError(error);
        // The section's own screens have a dialog for it.
        else if (isInFront()) tellFailure(error, title);
      }
    };
    const sendAll = () => getSections(reportId)?.forEach((section) => void send(section));
    sendAll();
    // The first minutes after a gap are often bad: each list that arrives is another chance.
    const list = { ...teamQueries.sections(reportId), enabled: false, notifyOnChangeProps: ['dataUpdatedAt' as const] };
    return new QueryObserver(queryClient, list).subscribe(() => isInFront() && sendAll());
  }, [isOffline, reportId, tellFailure, title]);
}
