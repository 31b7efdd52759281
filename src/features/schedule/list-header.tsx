import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, XStack } from '@/ui';

import { useGroupsOfDay, useViewByController } from './view-by';

/** How many audits the day has. */
export function ListHeader() {
  const { LL } = useI18nContext();
  const count = useCountOfDay();
  return (
    <XStack jc="space-between" ai="center" px="$tw4">
      <Text bold>
        {LL.schedule.schedule.allSchedules()}
        {count !== undefined && ` (${count})`}
      </Text>
    </XStack>
  );
}

/** Nothing while the audits aren't known: a list that failed isn't an empty one. */
function useCountOfDay(): number | undefined {
  const { viewBy } = useViewByController();
  const groups = useGroupsOfDay();
  // Grouped by status, one group holds all audits once more.
  const rows = viewBy === ActiveScheduleViewByEnum.STATUS ? groups?.all : groups && Object.values(groups).flat();
  return rows?.length;
}
