import { screen, userEvent, within } from '@testing-library/react-native';
import { View } from 'react-native';

import { dayjs } from '@/domain/dates';

import { Calendar } from './calendar';
import { type CalendarSettings } from './calendar-settings';
import { renderInKit } from './testing';

const press = (element: ReturnType<typeof screen.getByRole>) =>
  userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(element);

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 11, 17, 14, 5) }));

function Month({ name, ...settings }: Partial<CalendarSettings> & { name?: string }) {
  return (
    <View testID={name}>
      <Calendar.Props {...settings}>
        <Calendar.MonthNavigation />
        <Calendar.Month />
      </Calendar.Props>
    </View>
  );
}

test.each([
  ['week', 1, 'Mon Tue Wed Thu Fri Sat Sun', 'December 2026'],
  ['week', 0, 'Sun Mon Tue Wed Thu Fri Sat', 'December 2026'],
  ['month', 1, 'Sun Mon Tue Wed Thu Fri Sat', 'December 2026'],
  ['month', 0, 'Sun Mon Tue Wed Thu Fri Sat', 'November 2026 - December 2026'],
])('a %s from %i on has its weekdays in order and names its months', (periodUnit, periodStart, weekdays, months) => {
  renderInKit(
    <Calendar.Props visibleDate={new Date()} periodUnit={periodUnit} periodStart={periodStart}>
      <Calendar.MonthLabel />
      <Calendar.Header />
    </Calendar.Props>,
  );
  expect(screen.getAllByText(/^...$/).map((name) => name.props.children)).toEqual(weekdays.split(' '));
  expect(screen.getByText(months)).toBeOnTheScreen();
});

test('each calendar moves by itself, from the end of a long month into the next one', async () => {
  const onVisibleDateChange = jest.fn();
  renderInKit(
    <>
      <Month name="moved" visibleDate={new Date(2026, 0, 31)} onVisibleDateChange={onVisibleDateChange} />
      <Month name="other" visibleDate={new Date(2026, 0, 31)} />
    </>,
  );
  await press(within(screen.getByTestId('moved')).getByRole('button', { name: 'Next month' }));
  expect(within(screen.getByTestId('moved')).getByText('February 2026')).toBeOnTheScreen();
  expect(within(screen.getByTestId('other')).getByText('January 2026')).toBeOnTheScreen();
  expect(onVisibleDateChange).toHaveBeenLastCalledWith(new Date(2026, 1, 4));
});

/** As screen readers say them. */
const listDays = () => screen.getAllByRole('button', { name: /^\d/ }).map((day) => day.props['aria-label'] as string);

test.each([
  [25, new Date(2026, 3, 2), '25 March 2026', '24 April 2026'],
  [25, new Date(2026, 3, 27), '25 April 2026', '24 May 2026'],
  [31, new Date(2026, 2, 1), '31 January 2026', '2 March 2026'],
  [0, new Date(2026, 2, 31), '31 March 2026', '29 April 2026'],
])('the grid of months that begin on the %i. holds the visible date, %s', (periodStart, visibleDate, first, last) => {
  renderInKit(<Month periodUnit="month" periodStart={periodStart} visibleDate={visibleDate} />);
  const days = listDays();
  expect([days[0], days.at(-1)]).toEqual([first, last]);
});

test('yesterday is disabled, and today can be chosen', async () => {
  const onDayPress = jest.fn();
  const enableAfter = dayjs().subtract(1, 'day').toDate();
  renderInKit(<Month visibleDate={new Date(2026, 11, 1)} enableAfter={enableAfter} onDayPress={onDayPress} />);
  await press(screen.getByRole('button', { name: '16 December 2026' }));
  expect(onDayPress).not.toHaveBeenCalled();
  await press(screen.getByRole('button', { name: '17 December 2026' }));
  expect(onDayPress).toHaveBeenCalledWith(new Date(2026, 11, 17));
});
