import { type ComponentProps, memo, useMemo } from 'react';
import { styled, XStack } from 'tamagui';

import { getStartEndDayOfWeek } from '@/domain/calendar-periods';
import { dayjs } from '@/domain/dates';

import { useCalendarController } from './calendar-settings';
import { Caption } from './headings';

const CalendarHeaderItem = styled(Caption, {
  name: 'CalendarHeaderItem',
  flex: 1,
  fontWeight: '$regular',
  textAlign: 'center',
});

/** The names of the weekdays, above the days. */
export const CalendarHeader = memo(function CalendarHeader({ children, ...props }: ComponentProps<typeof XStack>) {
  const { periodUnit, periodStart } = useCalendarController();
  const names = useMemo(() => {
    const { startOfWeek } = getStartEndDayOfWeek(periodUnit, periodStart);
    return Array.from({ length: 7 }, (_, place) =>
      dayjs()
        .day(startOfWeek + place)
        .format('ddd'),
    );
  }, [periodUnit, periodStart]);

  return (
    <XStack gap="$tw2" pb="$tw1" {...props}>
      {names.map((name) => (
        <CalendarHeaderItem key={name}>{name}</CalendarHeaderItem>
      ))}
      {children}
    </XStack>
  );
});
