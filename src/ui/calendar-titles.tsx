import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { type ComponentProps } from 'react';
import { getTokenValue, styled, XStack } from 'tamagui';

import { getDateRange } from '@/domain/calendar-periods';
import { dayjs } from '@/domain/dates';

import { useCalendarController, useMonthNavigationController } from './calendar-settings';
import { Title } from './headings';
import { Pressable } from './pressable';
import { useSpokenNames } from './spoken-names';

const Row = styled(XStack, { width: '100%', alignItems: 'center', justifyContent: 'center', gap: '$tw4' });

const NavigationButton = styled(Pressable, {
  padding: '$tw2',
  borderRadius: '$12',
  hoverStyle: { backgroundColor: '$backgroundHover' },
  pressStyle: { backgroundColor: '$primary50' },
});

const monthName = 'MMMM YYYY';

/** The shown month, or for the unit "month" the one or two months that the period touches. */
export function MonthLabel(props: ComponentProps<typeof Row>) {
  const { periodUnit, periodStart, visibleDate } = useCalendarController();
  const { visibleMonth } = useMonthNavigationController();

  let months = [dayjs(visibleMonth).format(monthName)];
  if (periodUnit === 'month') {
    const { startDate, endDate } = getDateRange({ periodUnit, periodStart }, visibleDate ?? new Date());
    months = [...new Set([startDate.format(monthName), endDate.format(monthName)])];
  }
  return (
    <Row {...props}>
      <Title ta="center">{months.join(' - ')}</Title>
    </Row>
  );
}

/** The visible month between the buttons that change it. */
export function MonthNavigation(props: ComponentProps<typeof Row>) {
  const { visibleMonth, previousMonth, nextMonth } = useMonthNavigationController();
  const names = useSpokenNames();
  const size = getTokenValue('$tw5', 'size');
  return (
    <Row {...props}>
      <NavigationButton aria-label={names.previousMonth} onPress={previousMonth}>
        <ChevronLeft size={size} />
      </NavigationButton>
      <Title ta="center">{dayjs(visibleMonth).format(monthName)}</Title>
      <NavigationButton aria-label={names.nextMonth} onPress={nextMonth}>
        <ChevronRight size={size} />
      </NavigationButton>
    </Row>
  );
}
