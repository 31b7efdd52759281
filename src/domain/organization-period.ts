import { type Dayjs, dayjs } from './dates';
import { type OrganizationSchedule } from './organization';

type Period = Pick<OrganizationSchedule, 'periodUnit' | 'periodStart'>;

/** When the organisation's current audit period began. */
export function currentPeriodStartDate(period: Period | undefined, now = dayjs()): Dayjs | undefined {
  const { periodStart, periodUnit } = period ?? {};
  if (!periodStart) return undefined;
  if (periodUnit === 'week') {
    const daysSince = (now.day() - periodStart + 7) % 7;
    return now.startOf('day').subtract(daysSince, 'day');
  }
  if (periodUnit === 'month') {
    const month = now.startOf('month').subtract(now.date() >= periodStart ? 0 : 1, 'month');
    return month.date(Math.min(periodStart, month.daysInMonth()));
  }
  return periodUnit === 'year' ? now.startOf('year') : undefined;
}

/** The last millisecond of the period that began at `start`. */
export function currentPeriodEndDate(period: Period | undefined, start?: Dayjs, now = dayjs()): Dayjs | undefined {
  const first = start ?? currentPeriodStartDate(period, now) ?? now;
  const ends = {
    week: () => first.add(7, 'day'),
    month: () => first.add(first.daysInMonth(), 'day'),
    year: () => first.add(1, 'year'),
    quarter: () => undefined,
  };
  return period?.periodUnit && ends[period.periodUnit]()?.subtract(1, 'millisecond');
}
