import { useAtomValue } from 'jotai';

import { useOfflineQuestionnaires } from '@/audits/offline/offline-audit-operation-controller';
import { questionnaireDownloadProgressAtom } from '@/audits/offline/offline-audit-state';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { useI18nContext } from '@/i18n/i18n-context';
import { ProgressBar, Text, XStack, YStack } from '@/ui';

import { OfflineAuditIndicator } from './offline-audit-indicator';
import { QuestionnaireUpdateInfoModal } from './questionnaire-update-info-modal';
import { useGroupsOfDay, useViewByController } from './view-by';

/** How many audits the day has, and whether they can be done without a network. */
export function ListHeader() {
  const { LL } = useI18nContext();
  const count = useCountOfDay();
  const { isFirstDownload, lastUpdated } = useOfflineQuestionnaires();
  return (
    <YStack px="$tw4" pt="$tw3" gap="$tw0.5">
      <XStack jc="space-between" ai="center" gap="$tw2" fw="wrap">
        <Text bold>
          {LL.schedule.schedule.allSchedules()}
          {count !== undefined && ` (${count})`}
        </Text>
        <OfflineAuditIndicator />
      </XStack>
      {isFirstDownload ? (
        <QuestionnaireDownloadProgress />
      ) : (
        lastUpdated && (
          <Text caption fontStyle="italic" color="$neutralGray500">
            {LL.schedule.schedule.lastUpdated()} {lastUpdated.format('D MMM YYYY, hh:mm A')}
          </Text>
        )
      )}
      <QuestionnaireUpdateInfoModal />
    </YStack>
  );
}

/** As high as the line that takes its place: when a download ends, no row moves under a finger. */
function QuestionnaireDownloadProgress() {
  const { LL } = useI18nContext();
  const progress = useAtomValue(questionnaireDownloadProgressAtom);
  const label = `${LL.questionnaire.downloadingQuestionnaire()}...`;
  return (
    <XStack ai="center" gap="$tw2">
      <Text caption fontStyle="italic" color="$neutralGray500" fs={1} numberOfLines={1}>
        {label}
      </Text>
      <XStack f={1} miw="$tw16">
        <ProgressBar progress={progress} aria-label={label} />
      </XStack>
    </XStack>
  );
}

/** Nothing while the audits aren't known: a list that failed isn't an empty one. */
function useCountOfDay(): number | undefined {
  const { viewBy } = useViewByController();
  const groups = useGroupsOfDay();
  const { data } = scheduleListController.useDailyQuery();
  if (data?.isDayMissing) return undefined;
  // Grouped by status, one group holds all audits once more.
  const rows = viewBy === ActiveScheduleViewByEnum.STATUS ? groups?.all : groups && Object.values(groups).flat();
  return rows?.length;
}
