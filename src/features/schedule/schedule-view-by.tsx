import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { ChipRow } from '@/features/filtering/chip-row';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, XStack } from '@/ui';

import { useHasTeamAuditFilter, useViewByController } from './view-by';

const { NONE, LOCATION, STATUS, SCHEDULE_TYPE } = ActiveScheduleViewByEnum;

/** Chooses how the day is grouped. */
export function ScheduleViewBy() {
  const { LL } = useI18nContext();
  const { viewBy, setViewBy } = useViewByController();
  const hasTypes = useHasTeamAuditFilter();

  const names = LL.schedule.filter.viewBy;
  const choices = [
    { value: NONE, label: names.none() },
    { value: LOCATION, label: names.location() },
    { value: STATUS, label: names.status() },
    ...(hasTypes ? [{ value: SCHEDULE_TYPE, label: names.type() }] : []),
  ];
  return (
    <XStack role="group" aria-label={LL.schedule.schedule.viewBy()} ai="center" gap="$tw2" pl="$tw4">
      <Text caption>{LL.schedule.schedule.viewBy()}</Text>
      <ChipRow choices={choices} value={viewBy} onPress={setViewBy} />
    </XStack>
  );
}
