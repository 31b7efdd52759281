/*
 * Shows the members of a team audit in a row that scrolls sideways. The outer component draws the
 * heading, which stays while the row is loading, empty or failed. The inner one asks for the
 * members and their colours by the ID of the report, and picks what stands below the heading.
 */
import UsersRound from 'lucide-react-native/icons/users-round';

import { useI18nContext } from '@/i18n/i18n-context';
import { Caption, color, ScrollView, Spinner, Text, XStack, YStack } from '@/ui';

import { Avatar } from './avatar';
import { useMemberColors, useMembers } from './use-lobby';

/** Who shares the audit. */
export function MemberList({ reportID }: { reportID: string }) {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  return (
    <YStack bg="$shade0" py="$tw3" gap="$tw2">
      <XStack ai="center" gap="$tw2" px="$tw4">
        <UsersRound size={18} color={color.primary} />
        <Text bold>{texts.teamMembers()}</Text>
      </XStack>
      <Members reportID={reportID} />
    </YStack>
  );
}

function Members({ reportID }: { reportID: string }) {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  // A poll that fails changes nothing: the next one comes soon.
  const { data: members, isLoading, isError } = useMembers(reportID);
  const colors = useMemberColors(reportID);
  if (isLoading) return <Spinner size="large" />;
  // No data and an empty list both end here. The error text needs a failure with nothing loaded:
  // if a poll fails after an empty list has come, the text still says that there are no members.
  if (!members?.auditors.length) {
    return <Text px="$tw4">{isError && !members ? texts.errorMembers() : texts.noTeamMembers()}</Text>;
  }
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={{ paddingHorizontal: 16 }}>
      <XStack gap="$tw3">
        {members.auditors.map((member) => (
          <YStack key={member.userID} ai="center" gap="$tw1" w={72}>
            <Avatar {...member} color={colors?.[member.userID]} />
            <Caption fontWeight="$regular" numberOfLines={1}>
              {member.displayName}
            </Caption>
          </YStack>
        ))}
      </XStack>
    </ScrollView>
  );
}
