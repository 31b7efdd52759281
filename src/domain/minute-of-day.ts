import { type Dayjs, dayjs } from './dates';

/**
 * The time of a day at which clocks show these minutes after midnight, in the time zone that the day carries. On a day
 * when clocks change, that is not as many minutes later.
 */
export function atMinuteOfDay(day: Dayjs, minute: number): Dayjs {
  const clock = dayjs.utc(day.format('YYYY-MM-DD')).add(minute, 'minute').format('YYYY-MM-DDTHH:mm');
  const { $timezone } = (day as Dayjs & { $x: { $timezone?: string } }).$x;
  // A zone that is at UTC in winter, as Lisbon's, may leave it on this very day.
  if ($timezone) return dayjs.tz(clock, $timezone);
  return day.isUTC() ? dayjs.utc(clock) : dayjs(clock);
}
