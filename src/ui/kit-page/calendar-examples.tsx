/*
 * Shows the calendar as a week, as a month with navigation, and as a bare label for a period. The
 * first two share the selected day and the marks, so a day pressed in one is also selected in the
 * other.
 */
import { useState } from 'react';

import { dayjs } from '@/domain/dates';
import { Calendar } from '@/ui';

import { Example, Group } from './examples';

/**
 * Makes the keys by which `selected` and `marked` name a day, so both must go through it.
 */
const textOf = (date: Date) => dayjs(date).format('YYYY-MM-DD');

export function CalendarExamples() {
  const [day, setDay] = useState(() => new Date());
  // Fixed at the first render, so the marks and the first day that can be chosen stay put when
  // another day is selected.
  const [now] = useState(() => new Date());
  const selected = { [textOf(day)]: true };
  // Marks today, tomorrow and the days three and eight days on. The last is never in the same week
  // as today.
  const marked = Object.fromEntries([0, 1, 3, 8].map((days) => [textOf(dayjs(now).add(days, 'day').toDate()), true]));

  return (
    <Group name="Calendar">
      <Example about="The week of an organisation whose weeks begin on Monday">
        <Calendar w="100%" gap="$tw2">
          <Calendar.Props selected={selected} marked={marked} onDayPress={setDay}>
            <Calendar.MonthLabel />
            <Calendar.Header />
            <Calendar.Week />
          </Calendar.Props>
        </Calendar>
      </Example>
      <Example about="A month; days before today can't be chosen">
        <Calendar w="100%" gap="$tw2">
          <Calendar.Props
            periodUnit="year"
            selected={selected}
            marked={marked}
            enableAfter={dayjs(now).subtract(1, 'day').toDate()}
            onDayPress={setDay}
          >
            <Calendar.MonthNavigation />
            <Calendar.Header />
            <Calendar.Month />
          </Calendar.Props>
        </Calendar>
      </Example>
      <Example about="A period of a month names the months that it touches">
        <Calendar w="100%">
          <Calendar.Props periodUnit="month" periodStart={15}>
            <Calendar.MonthLabel />
          </Calendar.Props>
        </Calendar>
      </Example>
    </Group>
  );
}
