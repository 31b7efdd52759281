/*
 * Shows the storage of the organisation in two independent parts: a bar with a legend for each
 * kind of file, and a table of people. Each part runs its own query and shows its own notice until
 * it has data, so one can fail while the other is readable. Amounts arrive partly in megabytes and
 * partly in gigabytes; they are brought to megabytes before they are compared or formatted.
 */
import HardDrive from 'lucide-react-native/icons/hard-drive';

import { ListNotice } from '@/features/filtering/list-notice';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { color, Circle, Screen, ScreenHeader, ScrollView, Separator, Text, Title, XStack, YStack } from '@/ui';

import { repositoryRepository } from './repository-repository';

/** One for each kind, in their order; the first one again after the last. */
const colors = ['#57ABA7', '#F6BB42', '#7B52AB', '#EA7D30', '#268881', '#FBE14B', '#5E3097', '#B099CD', '#371678'];

/**
 * Takes megabytes, so gigabytes have to be multiplied by 1024 first. 0.5 gives "512.00 KB", 20
 * gives "20.00 MB" and 1536 gives "1.50 GB".
 */
export function formatSize(megabytes: number): string {
  if (megabytes < 1) return `${(megabytes * 1024).toFixed(2)} KB`;
  // Exactly 1024 still reads "1024.00 MB"; gigabytes begin above it. Nothing is larger than GB
  // here, so 2 TB read "2048.00 GB".
  return megabytes > 1024 ? `${(megabytes / 1024).toFixed(2)} GB` : `${megabytes.toFixed(2)} MB`;
}

/** How much room the organisation's files take, of what kind they are, and whose. */
export function FileRepoDashboardScreen() {
  const { repository } = useI18nContext().LL;
  const { back } = useRouter();
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{repository.dashboardTitle()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView contentContainerStyle={{ padding: 16, gap: 16 }}>
        <XStack ai="center" gap="$tw2">
          <HardDrive size={20} color={color.neutralGray800} />
          <Title>{repository.tab.storage()}</Title>
        </XStack>
        <OverallUsage />
        <Separator />
        <Title>{repository.dashboard.usersUsingStorage()}</Title>
        <UsageByPerson />
      </ScrollView>
    </Screen>
  );
}

function OverallUsage() {
  const { dashboard, usedStorage } = useI18nContext().LL.repository;
  const { data: user } = useAuthedUser();
  const organizationID = user?.organizationID ?? '';
  // Waits for the user, whose organisation the request needs. The id is part of the key, so
  // figures of one organisation are never shown for another.
  const query = useQuery({
    queryKey: ['file-repo', organizationID],
    queryFn: () => repositoryRepository.getRepoOverallUsage(organizationID),
    enabled: organizationID !== '',
  });
  const state = useListState(query);
  // Goes by the data and not by the state: once there are figures they stay on screen, whatever
  // state a later request is in.
  if (!query.data) return <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />;

  // Each default stands in for a field the answer leaves out. Without allocationPerEntity there
  // are no kinds, and the bar is just its grey ground.
  const { totalUsedStorageGB = 0, totalAllowedStorageGB = 0, allocationPerEntity = {} } = query.data;
  // Loosens the type of the texts so that they can be looked up by a kind that is known only at
  // run time. A kind without a text gets '-' below and still counts in the bar.
  const names: Partial<Record<string, () => string>> = dashboard;
  // The place of a kind in the answer decides its colour. As bar and legend are both drawn from
  // this list, their colours match.
  const kinds = Object.entries(allocationPerEntity).map(([kind, megabytes], index) => ({
    kind,
    megabytes,
    name: names[kind]?.() || '-',
    color: colors[index % colors.length]!,
  }));
  const used = kinds.reduce((sum, { megabytes }) => sum + megabytes, 0);
  // The allowance comes in GB, the kinds in MB. With 2 GB allowed and kinds of 512 and 256, 2048 -
  // 768 leaves 1280 free. If more is used than allowed, zero keeps the flex value from going
  // negative and the kinds fill the bar.
  const free = Math.max(0, totalAllowedStorageGB * 1024 - used);
  // Each part grows by its megabytes from a basis of 0, so the widths stand to each other as the
  // amounts do, 512 : 256 : 1280 in the example. The total in words is the server's own figure,
  // not the sum of the kinds.
  return (
    <YStack gap="$tw3">
      <XStack h={20} br={12} ov="hidden" bg="$neutralGray200">
        {kinds.map(({ kind, megabytes, color }) => (
          <YStack key={kind} f={megabytes} style={{ flexBasis: 0 }} bg={color as never} />
        ))}
        <YStack f={free} style={{ flexBasis: 0 }} />
      </XStack>
      <XStack ai="center" gap="$tw2">
        <Text f={1}>{dashboard.storageUsed()}</Text>
        <Text bold>{usedStorage({ used: totalUsedStorageGB.toFixed(2), allowed: String(totalAllowedStorageGB) })}</Text>
      </XStack>
      {kinds.map(({ kind, name, megabytes, color }) => (
        <XStack key={kind} ai="center" gap="$tw2">
          <Circle size={12} bg={color as never} />
          <Text f={1}>{name}</Text>
          <Text bold>{formatSize(megabytes)}</Text>
        </XStack>
      ))}
    </YStack>
  );
}

function UsageByPerson() {
  const { dashboard } = useI18nContext().LL.repository;
  const query = useQuery({
    queryKey: ['file-repo-people'],
    queryFn: () => repositoryRepository.getRepositoryStorageDetails(),
  });
  const state = useListState(query);
  if (!query.data) return <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />;
  // No people, no table: a row of column titles with nothing under it would be left otherwise.
  if (query.data.length === 0) return null;
  // An amount that is not given reads '-', while a real zero reads "0.00 KB", so the two can be
  // told apart.
  return (
    <YStack>
      <XStack bg="$neutralGray200" p="$tw3" gap="$tw3">
        <Text f={1} bold>
          {dashboard.userName()}
        </Text>
        <Text f={1} bold>
          {dashboard.totalUserStorage()}
        </Text>
      </XStack>
      {query.data.map(({ displayName, usedStorageGB }, index) => (
        <XStack key={index} p="$tw3" gap="$tw3" borderBottomWidth={1} boc="$neutralGray200">
          <Text f={1}>{displayName || '-'}</Text>
          <Text f={1}>{usedStorageGB === undefined ? '-' : formatSize(usedStorageGB * 1024)}</Text>
        </XStack>
      ))}
    </YStack>
  );
}
