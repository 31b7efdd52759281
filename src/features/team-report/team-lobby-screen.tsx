import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isReadyForReview } from '@/audits/team/team-sections';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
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
  return (
    <Screen bg="$neutralGray100">
      <ScreenHeader h={60}>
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

/** The leader alone looks at the whole, and submits it. */
function LeaderBar({ reportID }: { reportID: string }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { bottom } = useSafeAreaInsets();
  const { isOffline } = useConnectivity();
  const { userID, isLeader } = useAuditor(reportID);
  const { data: sections } = useSections(reportID);
  if (!isLeader) return null;
  const openSummary = () =>
    push({ pathname: '/questionnaire/team-audit-summary', query: { mongoReportId: reportID, leaderId: userID } });
  return (
    <YStack px="$tw4" pt="$tw3" pb={bottom + 12} bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button disabled={isOffline || !sections || !isReadyForReview(sections)} onPress={openSummary}>
        {LL.common.submit()}
      </Button>
    </YStack>
  );
}
