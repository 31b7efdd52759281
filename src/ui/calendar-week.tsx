import { memo } from 'react';
import { XStack } from 'tamagui';

import { getWeekDays } from '@/domain/calendar-periods';
import { dayjs } from '@/domain/dates';

import { CalendarDate } from './calendar-date';
import { useCalendarController } from './calendar-settings';

/** On a tablet the squares would else be as high as half a month. */
const maxWidth = 72;

/** The week that holds the visible date, or today. */
export const CalendarWeek = memo(function CalendarWeek() {
  const { visibleDate, periodStart, periodUnit, marked, selected, onDayPress } = useCalendarController();
  return (
    <XStack gap="$tw2" jc="space-around">
      {getWeekDays(visibleDate ?? new Date(), { periodStart, periodUnit }).map((date) => {
        const day = dayjs(date).format('YYYY-MM-DD');
        return (
          <CalendarDate
            key={day}
            maxWidth={maxWidth}
            date={date}
            marked={marked?.[day]}
            selected={selected?.[day]}
            onPress={onDayPress}
            withUnderlineSelected
          />
        );
      })}
    </XStack>
  );
});
