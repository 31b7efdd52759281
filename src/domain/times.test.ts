import { getDateTimeText } from '@/domain/records/functional/date-time-text';
import { checkTimeSpentOnUserActivity } from '@/domain/records/functional/time-spent';

import { dayjs } from './dates';
import { convertMinutesToTimeString } from './durations';
import { type OrganizationSchedule } from './organization';
import { currentPeriodEndDate, currentPeriodStartDate } from './organization-period';

test.each<[OrganizationSchedule, string, string, string]>([
  [{ periodUnit: 'week', periodStart: 3 }, '2026-03-09', '2026-03-04', '2026-03-10'],
  [{ periodUnit: 'week', periodStart: 7 }, '2026-03-08', '2026-03-08', '2026-03-14'],
  [{ periodUnit: 'month', periodStart: 15 }, '2026-03-10', '2026-02-15', '2026-03-14'],
  [{ periodUnit: 'month', periodStart: 31 }, '2026-03-01', '2026-02-28', '2026-03-27'],
  [{ periodUnit: 'year', periodStart: 1 }, '2026-03-10', '2026-01-01', '2026-12-31'],
])('the period %j on %s', (period, today, first, last) => {
  const now = dayjs(`${today}T12:00:00`);
  const format = 'YYYY-MM-DD HH:mm:ss.SSS';
  expect(currentPeriodStartDate(period, now)?.format(format)).toBe(`${first} 00:00:00.000`);
  expect(currentPeriodEndDate(period, undefined, now)?.format(format)).toBe(`${last} 23:59:59.999`);
});

const day = 86_400_000;

test.each([
  [{ startTime: 0, timeToSpend: 1, unitOfTime: 'weeks' }, 8 * day, true, 1],
  [{ startTime: 9 * day, timeToSpend: 1, unitOfTime: 'weeks' }, 8 * day, false, 0],
  [{ startTime: 9 * day, timeToSpend: 0, unitOfTime: 'days' }, 8 * day, true, 0],
  [{ startTime: 9 * day, timeToSpend: 5, unitOfTime: 'none' }, 8 * day, true, 0],
])('time spent: %j', (details, now, timeSpentSatisfied, timeSpent) => {
  expect(checkTimeSpentOnUserActivity(details, now)).toMatchObject({ timeSpentSatisfied, timeSpent });
});

test('a unit that nobody knows is refused', () => {
  const details = { startTime: 0, timeToSpend: 1, unitOfTime: 'seconds' };
  expect(() => checkTimeSpentOnUserActivity(details)).toThrow('Invalid unit of time: seconds');
});

test.each([
  [0, ''],
  [61, '1 hour 1 minute'],
  [2880, '2 days'],
  [43_200 + 10_080, '1 month 1 week'],
  [-90, ''],
])('%d minutes are "%s"', (minutes, text) => {
  expect(convertMinutesToTimeString(minutes)).toBe(text);
});

test.each([
  ['05/03/24', 'DD/MM/YY', '05-03-2024'],
  ['05-03-1999 07:05', 'DD-MM-YYYY HH:mm', '05-03-1999 07:05'],
  ['05-03-69', 'DD-MM-YY', '05-03-1969'],
  ['31-02-2024', undefined, '31-02-2024'],
  ['5-3-2024', undefined, '5-3-2024'],
])('the date %s', (text, format, formattedDate) => {
  expect(getDateTimeText(text)).toEqual({ format, timeIncluded: formattedDate.includes(':'), formattedDate });
});
