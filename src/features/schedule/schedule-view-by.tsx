import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Chip, ScrollView, Text, XStack } from '@/ui';

import { useHasTeamAuditFilter, useViewByController } from './view-by';

const { NONE, LOCATION, STATUS, SCHEDULE_TYPE } = ActiveScheduleViewByEnum;

/** Chooses how the day is grouped. */
export function ScheduleViewBy() {
  const { LL } = useI18nContext();
  const { viewBy, setViewBy } = useViewByController();
  const { runWithConnectivityCheck } = useConnectivity();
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
      <ScrollView
        f={1}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        // Room for the finger around the chips, which the strip would cut off.
        contentContainerStyle={{ gap: 8, paddingLeft: 4, paddingRight: 16, paddingVertical: 4 }}
      >
        {choices.map(({ value, label }) => (
          <Chip
            key={value}
            px="$tw2.5"
            py="$tw1.5"
            active={value === viewBy}
            onPress={runWithConnectivityCheck(() => setViewBy(value))}
          >
            {label}
          </Chip>
        ))}
      </ScrollView>
    </XStack>
  );
}
