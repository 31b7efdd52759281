/*
 * Lays out the lobby of a team report: the members, the state of the download, the sections and,
 * for the leader, the bar that leads to the summary. The screen reads the address and hands the
 * report's ID down, and LeaderBar looks up its own data by it. Whenever the screen gains focus,
 * useLeaveAtEnd may send the person on to the schedules.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { submittedReportAtom } from '@/audits/team/submitted-report';
import { teamReportMutationKeys } from '@/audits/team/team-query-keys';
import { isReadyForReview } from '@/audits/team/team-sections';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button, Screen, ScreenHeader, ScrollView, YStack } from '@/ui';

import { MemberList } from './member-list';
import { SectionList } from './section-list';
import { SectionsDownloadIndicator } from './sections-download-indicator';
import { useAuditor, useLobbyAddress, useSections } from './use-lobby';
import { useOfflineSections } from './use-offline-sections';

/** Where the members of a team meet, and share the sections of their audit. */
export function TeamLobbyScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { reportId, siteName } = useLobbyAddress();
  useOfflineSections();
  useLeaveAtEnd(reportId);
  return (
    <Screen bg="$neutralGray100">
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title px="$tw12" numberOfLines={2}>
          {siteName || LL.schedule.schedule.teamAudit.title()}
        </ScreenHeader.Title>
      </ScreenHeader>
      <MemberList reportID={reportId} />
      <ScrollView f={1} contentContainerStyle={{ padding: 16, gap: 16 }}>
        <SectionsDownloadIndicator reportID={reportId} />
        <SectionList reportID={reportId} />
      </ScrollView>
      <LeaderBar reportID={reportId} />
    </Screen>
  );
}

/** Who goes back from the result of the submission would find a lobby that only looks alive. */
function useLeaveAtEnd(reportID: string): void {
  // Runs on each focus and not just on mounting, since going back can reveal a lobby that was
  // mounted all along. The callback has to stay the same between renders, or the effect would run
  // again after each of them.
  useFocusEffect(
    useCallback(() => {
      // Both values are read at this moment, without subscribing: a change while the lobby stays
      // in front doesn't lead anyone away.
      const submitted = rootStateStore.get(submittedReportAtom);
      const isRunning = queryClient.isMutating({ mutationKey: teamReportMutationKeys.submitReport }) > 0;
      // An empty atom gives undefined here, which equals no report's ID, so the lobby stays. It
      // also stays for another report, while the result is still news, or while a submission is
      // running.
      if (submitted?.reportID === reportID && !submitted.isNews && !isRunning) returnTo(ROUTE.schedules);
    }, [reportID]),
  );
}

/** The leader alone looks at the whole, and submits it. */
function LeaderBar({ reportID }: { reportID: string }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { isOffline } = useConnectivity();
  const { userID, isLeader } = useAuditor(reportID);
  // Undefined until the sections have loaded, and the button stays disabled as long as that lasts.
  const { data: sections } = useSections(reportID);
  if (!isLeader) return null;
  // The person's own ID can go as leaderId, because the return above lets only the leader get this
  // far.
  const openSummary = () =>
    push({ pathname: '/questionnaire/team-audit-summary', query: { mongoReportId: reportID, leaderId: userID } });
  return (
    <YStack px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button disabled={isOffline || !sections || !isReadyForReview(sections)} onPress={openSummary}>
        {LL.common.submit()}
      </Button>
    </YStack>
  );
}
