import { type ComponentProps, memo, useDeferredValue, useMemo } from 'react';
import { getTokenValue, View, XStack, YStack } from 'tamagui';

import { getWeeksForPeriod } from '@/domain/calendar-periods';
import { dayjs } from '@/domain/dates';

import { CalendarDate } from './calendar-date';
import { useCalendarController, useVisibleMonth } from './calendar-settings';
import {
  TABLET_MONTH_HEIGHT_RATIO_LANDSCAPE,
  TABLET_MONTH_HEIGHT_RATIO_PORTRAIT,
  useCustomDeviceDimensions,
} from './use-custom-device-dimensions';

const phoneRowHeight = 53;

/** A cell of the month grid; without a date it is a blank square. */
export function MonthRow({ date, ...props }: Partial<ComponentProps<typeof CalendarDate>>) {
  return date ? <CalendarDate date={date} {...props} /> : <View f={1} aspectRatio={1} maxWidth={props.maxWidth} />;
}

function useGridHeight(rows: number) {
  const { height, isTablet, isPortrait } = useCustomDeviceDimensions();
  if (!isTablet) {
    return phoneRowHeight * rows;
  }
  return height * (isPortrait ? TABLET_MONTH_HEIGHT_RATIO_PORTRAIT : TABLET_MONTH_HEIGHT_RATIO_LANDSCAPE);
}

/** The days of the visible month. */
export const CalendarMonth = memo(function CalendarMonth() {
  const { periodUnit, periodStart, marked, selected, onDayPress, enableAfter } = useCalendarController();
  const [visibleMonth] = useVisibleMonth();

  const currentWeeks = useMemo(() => {
    // A period is called after the month in which it begins, and may hold days of the next one.
    const month = dayjs(visibleMonth).subtract(periodUnit === 'month' ? periodStart - 1 : 0, 'day');
    return getWeeksForPeriod(month.date(periodStart), month).map((week) =>
      week.map((day) => day && { date: day.toDate(), text: day.format('YYYY-MM-DD') }),
    );
  }, [visibleMonth, periodUnit, periodStart]);
  const weeks = useDeferredValue(currentWeeks);

  const height = useGridHeight(weeks.length);
  const gap = getTokenValue('$tw2', 'space');
  // A square as wide as its column would be higher than its row on wide screens.
  const maxWidth = (height - gap * (weeks.length - 1)) / weeks.length;

  return (
    <XStack h={height} overflow="hidden">
      <YStack pos="absolute" inset={0} gap="$tw2">
        {weeks.map((week, row) => (
          <XStack key={row} gap="$tw2" jc="space-around">
            {week.map((day, column) => (
              <MonthRow
                key={column}
                maxWidth={maxWidth}
                date={day?.date}
                marked={day && marked?.[day.text]}
                selected={day && selected?.[day.text]}
                disabled={day && enableAfter && day.date < enableAfter}
                onPress={onDayPress}
              />
            ))}
          </XStack>
        ))}
      </YStack>
    </XStack>
  );
});
