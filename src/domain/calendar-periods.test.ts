/*
 * Checks the three calendar helpers against fixed dates, so no result depends on the day of the
 * run. `getDateRange` and `getWeekDays` are given a time of 14:05, because the first has to drop
 * it and the second has to keep it. The month grid is compared as plain day numbers.
 */
import { getDateRange, getWeekDays, getWeeksForPeriod } from './calendar-periods';
import { dayjs } from './dates';

const text = (date: dayjs.ConfigType) => dayjs(date).format('YYYY-MM-DD HH:mm');

// A month's end is its start plus 30 days, so 1 February gives 3 March. With a start on the 15th,
// 10 December is 5 days short: 30 - 5 = 25 days are taken off, which gives 15 November.
test.each([
  ['week', 1, '2026-12-17', '2026-12-14', '2026-12-20 00:00'],
  ['week', 1, '2026-12-20', '2026-12-14', '2026-12-20 00:00'],
  ['week', 0, '2026-12-17', '2026-12-13', '2026-12-19 00:00'],
  ['week', 0, '2026-12-19', '2026-12-13', '2026-12-19 00:00'],
  ['month', 1, '2026-12-17', '2026-12-01', '2026-12-31 00:00'],
  ['month', 1, '2026-11-17', '2026-11-01', '2026-12-01 00:00'],
  ['month', 1, '2026-02-10', '2026-02-01', '2026-03-03 00:00'],
  ['month', 15, '2026-12-10', '2026-11-15', '2026-12-15 00:00'],
  ['month', 0, '2026-12-17', '2026-11-30', '2026-12-30 00:00'],
  ['quarter', 1, '2026-12-17', '2026-12-01', '2026-12-31 23:59'],
  ['year', 1, '2026-12-17', '2026-12-01', '2026-12-31 23:59'],
])('a %s from %i on around %s reaches from %s to %s', (periodUnit, periodStart, date, start, end) => {
  const { startDate, endDate } = getDateRange({ periodUnit, periodStart }, dayjs(`${date}T14:05`));
  expect([text(startDate), text(endDate)]).toEqual([`${start} 00:00`, end]);
});

// The month row begins on a Sunday in spite of its 1, since the start day counts for weeks alone.
test.each([
  ['week', 1, '2026-12-17', '2026-12-14'],
  ['week', 1, '2026-12-20', '2026-12-14'],
  ['week', 0, '2026-12-17', '2026-12-13'],
  ['week', undefined, '2026-12-17', '2026-12-13'],
  ['month', 1, '2026-12-17', '2026-12-13'],
  ['week', 1, '2027-01-01', '2026-12-28'],
])('the days of a %s from %s on around %s begin on %s', (periodUnit, periodStart, date, first) => {
  const days = getWeekDays(new Date(`${date}T14:05`), { periodUnit, periodStart });
  const expected = Array.from({ length: 7 }, (_, place) => text(dayjs(`${first}T14:05`).add(place, 'day')));
  expect(days.map(text)).toEqual(expected);
});

test('the rows of a month stand in columns from Sunday to Saturday', () => {
  const rowsOf = (first: string) =>
    getWeeksForPeriod(dayjs(first), dayjs(first)).map((week) => week.map((day) => day?.date() ?? 0));
  // 1 December 2026 is a Tuesday, so two cells before it stay empty and read as 0.
  const december = rowsOf('2026-12-01');
  expect(december).toHaveLength(5);
  expect(december[0]).toEqual([0, 0, 1, 2, 3, 4, 5]);
  expect(december[4]).toEqual([27, 28, 29, 30, 31, 0, 0]);
  // 28 days from a Sunday on fill four rows exactly, and no empty fifth row may follow.
  expect(rowsOf('2026-02-01').map(([sunday]) => sunday)).toEqual([1, 8, 15, 22]);
});
