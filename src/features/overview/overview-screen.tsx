/*
 * Draws a scrolling page that sets one person's completion scores beside those of the
 * organisation. A single call of the controller hook supplies the scores, the update flags and the
 * way to ask again, and the same result is handed down, so the refresh control and the charts
 * agree on what is loaded. Without scores a notice takes the place of the charts. Once there are
 * scores, the charts stay on the page while an update runs or the phone is offline.
 */
import { useAtomValue } from 'jotai';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { type PropsWithChildren } from 'react';

import { useToday } from '@/audits/schedules/use-today';
import { dayjs } from '@/domain/dates';
import { ListNotice } from '@/features/filtering/list-notice';
import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { Button, color, Screen, ScrollView, Separator, Spinner, Text, Title, XStack, YStack } from '@/ui';

import { mapToBarChartData } from './chart-scale';
import { CompletionProgressBar, CompletionProgressChart } from './completion-progress';
import { MultipleBarChart } from './multiple-bar-chart';
import { useOverviewController } from './overview-controller';

/**
 * Taken from the hook itself, so a change to what the controller returns shows up here as a type
 * error.
 */
type Controller = ReturnType<typeof useOverviewController>;

/** How much of the last 30 days' work is done: the person's beside the organisation's. */
export function OverviewScreen() {
  const { LL } = useI18nContext();
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const controller = useOverviewController();
  // `scores` decides first, and the other flags choose a notice only without them. The order is
  // then offline, failed, loading. A failed attempt that is being repeated counts as loading
  // again, because `isUpdating` outweighs `hasFailed`.
  const { scores, isOffline, hasFailed, isUpdating, checkForUpdate } = controller;
  return (
    <Screen mb={bottomHeight}>
      <ScrollView f={1}>
        <YStack p="$tw4" gap="$tw5" w="100%" maw={720} als="center">
          <Title render="h1" ta="center">
            {LL.overview.header()}
          </Title>
          <XStack jc="space-between" gap="$tw3">
            <Text py="$tw2">{LL.overview.last30Days()}</Text>
            <RefreshButton {...controller} />
          </XStack>
          {scores ? (
            <Charts scores={scores} />
          ) : (
            <ListNotice
              state={isOffline ? 'offline' : hasFailed && !isUpdating ? 'failed' : 'loading'}
              onRetry={checkForUpdate}
            />
          )}
        </YStack>
      </ScrollView>
    </Screen>
  );
}

/** Also says from when the scores are. */
function RefreshButton({ scores, isUpdating, isOffline, checkForUpdate }: Controller) {
  const { LL } = useI18nContext();
  const today = useToday();
  // Stays empty without scores, which also leaves out the line with the time at the bottom.
  const updatedAt = scores && dayjs(scores.updatedAt);
  // Scores from today show the time alone, such as 09:05 AM, and older ones put day, month and
  // year before it. Without scores the longer format is chosen, but nothing is formatted with it.
  const format = updatedAt?.isSame(today, 'day') ? 'hh:mm A' : 'DD MMM YYYY, hh:mm A';
  return (
    <YStack ai="flex-end" f={1}>
      {isUpdating ? (
        <Status>
          <Spinner color="$primary" />
          <Text>{LL.common.refreshing()}</Text>
        </Status>
      ) : isOffline ? (
        <Status>
          <WifiOff size={18} color={color.neutralGray600} />
          <Text gray>{LL.overview.offline()}</Text>
        </Status>
      ) : (
        <Button
          variant="link"
          px={0}
          py="$tw2"
          icon={<RefreshCw size={18} color={color.primary500} />}
          onPress={checkForUpdate}
        >
          {LL.common.refresh()}
        </Button>
      )}
      {updatedAt && (
        <Text caption gray ta="right">
          {LL.schedule.schedule.lastUpdated()}: {updatedAt.format(format)}
        </Text>
      )}
    </YStack>
  );
}

/**
 * Takes the place of the button while refreshing or offline, so there is nothing to press then. It
 * has the same `$tw2` padding above and below as the button, and the `status` role lets a screen
 * reader announce the change.
 */
const Status = ({ children }: PropsWithChildren) => (
  <XStack ai="center" gap="$tw2" py="$tw2" role="status">
    {children}
  </XStack>
);

/**
 * Takes scores that are surely there, so the caller has to check first. The overall rates of both
 * levels stand side by side, while the split by type uses the person's scores alone.
 */
function Charts({ scores }: { scores: NonNullable<Controller['scores']> }) {
  const { LL } = useI18nContext();
  const texts = LL.overview;
  const { userLevelScore, orgLevelScore, userWeeklyProgressData, orgWeeklyProgressData } = scores;
  const { reportBasedScore, issueBasedScore, lmsBasedScore } = userLevelScore;
  return (
    <>
      <Section title={texts.completionRate()}>
        <XStack gap="$tw4">
          <CompletionProgressChart title={texts.myTasks()} percentage={userLevelScore.healthScore} />
          <CompletionProgressChart title={texts.companyAvg()} percentage={orgLevelScore.healthScore} />
        </XStack>
      </Section>
      <Separator />
      <Section title={texts.completionByType()}>
        <CompletionProgressBar type="schedules" title={LL.common.schedules()} percentage={reportBasedScore} />
        <CompletionProgressBar type="issues" title={LL.common.issues()} percentage={issueBasedScore} />
        <CompletionProgressBar type="lms" title={LL.repository.dashboard.LMS()} percentage={lmsBasedScore} />
      </Section>
      <Separator />
      <Section title={texts.completionOverTime()}>
        <MultipleBarChart weeks={mapToBarChartData(userWeeklyProgressData, orgWeeklyProgressData)} />
      </Section>
    </>
  );
}

const Section = ({ title, children }: PropsWithChildren<{ title: string }>) => (
  <YStack gap="$tw4">
    <Text bold ta="center">
      {title}
    </Text>
    {children}
  </YStack>
);
