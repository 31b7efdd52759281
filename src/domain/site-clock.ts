import { type Dayjs } from './dates';

/** The date and time of day at a site. Without a time zone that can be used, both are the phone's. */
export function getSiteTime(now: Dayjs, timeZone = ''): Dayjs {
  const zone = timeZone.trim();
  if (!zone) return now;
  try {
    return now.tz(zone);
  } catch {
    return now;
  }
}
