import { styled, withStaticProperties, YStack } from 'tamagui';

import { CalendarHeader } from './calendar-header';
import { CalendarMonth } from './calendar-month';
import { CalendarProvider } from './calendar-settings';
import { MonthLabel, MonthNavigation } from './calendar-titles';
import { CalendarWeek } from './calendar-week';

export const CalendarFrame = styled(YStack, { name: 'Calendar' });

/** `Calendar.Props` gives the settings to the parts inside it, which a screen arranges as it likes. */
export const Calendar = withStaticProperties(CalendarFrame, {
  Props: CalendarProvider,
  Header: CalendarHeader,
  Month: CalendarMonth,
  Week: CalendarWeek,
  MonthLabel,
  MonthNavigation,
});
