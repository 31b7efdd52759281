import { dayjs } from './dates';
import { atMinuteOfDay } from './minute-of-day';

test.each([
  ['2026-03-08', 'America/New_York', '2026-03-08T08:00:00-04:00'],
  ['2026-11-01', 'America/New_York', '2026-11-01T08:00:00-05:00'],
  ['2026-03-29', 'Europe/Lisbon', '2026-03-29T08:00:00+01:00'],
  ['2026-11-01', 'Asia/Jakarta', '2026-11-01T08:00:00+07:00'],
])('eight in the morning of %s in %s', (date, zone, expected) => {
  expect(atMinuteOfDay(dayjs.tz(date, zone), 480).format()).toBe(expected);
});
