import { type Dayjs, dayjs } from './dates';

/**
 * The time of a day at which clocks show these minutes after midnight, in the time zone that the day carries. On a day
 * when clocks change, that is not as many minutes later.
 */
export function atMinuteOfDay(day: Dayjs, minute: number): Dayjs {
  const clock = dayjs.utc(day.format('YYYY-MM-DD')).add(minute, 'minute').format('YYYY-MM-DDTHH:mm');
  if (day.isUTC()) return dayjs.utc(clock);
  const { $timezone } = (day as Dayjs & { $x: { $timezone?: string } }).$x;
  return $timezone ? dayjs.tz(clock, $timezone) : dayjs(clock);
}
