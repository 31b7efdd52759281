import dayjs, { type Dayjs } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import relativeTime from 'dayjs/plugin/relativeTime';
import timezone from 'dayjs/plugin/timezone';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);
dayjs.extend(timezone);
dayjs.extend(customParseFormat);
dayjs.extend(relativeTime);

const siteClocks = new Map<string | undefined, Intl.DateTimeFormat>();

/** Making one takes a hundred times as long as reading it. */
function getSiteClock(timeZone: string | undefined) {
  const known = siteClocks.get(timeZone);
  if (known) return known;
  const date = { year: 'numeric', month: '2-digit', day: '2-digit' } as const;
  const time = { hour: '2-digit', minute: '2-digit', second: '2-digit', hour12: false } as const;
  const clock = new Intl.DateTimeFormat('en-US', { timeZone, ...date, ...time });
  siteClocks.set(timeZone, clock);
  return clock;
}

/** In UTC, what clocks in the time zone show at this instant. */
function getWallClock(instant: Dayjs, timeZone: string | undefined): Dayjs {
  const parts = getSiteClock(timeZone).formatToParts(instant.valueOf());
  const read = (wanted: string) => Number(parts.find(({ type }) => type === wanted)?.value);
  // Some engines call midnight 24.
  const time = [read('hour') % 24, read('minute'), read('second'), instant.millisecond()] as const;
  return dayjs.utc(Date.UTC(read('year'), read('month') - 1, read('day'), ...time));
}

// The library's own `tz` reads "12/24/2026, 2:32:31 PM" back. The phones' engine reads only ISO dates.
dayjs.extend((_, { prototype }, factory) => {
  prototype.tz = function toZone(this: Dayjs, timeZone, keepLocalTime) {
    if (!this.isValid()) return this;
    if (keepLocalTime) return dayjs.tz(this.format('YYYY-MM-DDTHH:mm:ss.SSS'), timeZone);
    const wallClock = getWallClock(this, timeZone);
    const offset = Math.round((wallClock.valueOf() - this.valueOf()) / 60_000);
    const zoned = offset ? dayjs(wallClock.format('YYYY-MM-DDTHH:mm:ss.SSS')).utcOffset(offset, true) : this.utc();
    return Object.assign(zoned.locale(this.locale()), { $x: { $timezone: timeZone } });
  };
  // What the library reads in another zone is an hour off for some hours when the phone's own clock changes.
  const { tz } = factory;
  const readInZone = (...values: Parameters<typeof tz>) => tz(...values).tz(values[2] ?? values[1]);
  Object.assign(factory, { tz: Object.assign(readInZone, tz) });
});

/** Never true for a date that can't be read. */
export const isInOrder = (earlier: Dayjs, later: Dayjs) => earlier.valueOf() <= later.valueOf();

/** The date library with its extensions. Days travel as "YYYY-MM-DD" in local time: read them with `dayjs(text)`. */
export { dayjs, type Dayjs };
