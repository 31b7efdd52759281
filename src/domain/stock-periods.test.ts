import { dayjs } from './dates';
import { getWeekKey } from './stock-periods';

test.each([
  ['2026-12-17', '2026-51'],
  ['2024-12-30', '2024-01'],
  ['2027-01-01', '2027-53'],
  ['2021-01-03', '2021-53'],
  ['2026-03-01', '2026-09'],
])('%s lies in the week %s', (day, week) => expect(getWeekKey(dayjs(day))).toBe(week));
