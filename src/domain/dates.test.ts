/*
 * Runs the time zone functions under a stricter `Date`, which refuses text that the phones' engine
 * can't read. The swap lasts from `beforeAll` to `afterAll`, so a conversion that reads localised
 * text back would end in an invalid date. Each row is checked by its formatted text and by the
 * instant behind it.
 */
import { dayjs } from './dates';
import { getSiteTime } from './site-clock';

/**
 * Kept from before the swap: `PhoneDate` extends it, and the expected instants are read with it.
 */
const EngineDate = Date;

/** Reads text as the phones' engine does: ISO dates and "Thu, 24 Dec 2026 14:32:31 GMT", nothing else. */
const readable = /^(\w{3}, .*|\d{4}(-\d\d){0,2}([T ][\d:.]+(Z|[+-][\d:]+)?)?)$/;

class PhoneDate extends EngineDate {
  constructor(...values: [number]) {
    const [value] = values as unknown[];
    // The values are spread because `new Date()` means now, while `new Date(undefined)` is
    // invalid.
    super(...(typeof value === 'string' && !readable.test(value) ? ([NaN] as const) : values));
  }
}

beforeAll(() => {
  globalThis.Date = PhoneDate as DateConstructor;
});
afterAll(() => {
  globalThis.Date = EngineDate;
});

const instant = '2026-12-24T14:32:31.007Z';

// The reads are functions because the table is built before `beforeAll` replaces `Date`.
test.each([
  ['an instant at a site', () => getSiteTime(dayjs(instant), 'Asia/Jakarta'), '2026-12-24T21:32:31+07:00'],
  ['at midnight', () => dayjs('2026-12-24T17:00:00Z').tz('Asia/Jakarta'), '2026-12-25T00:00:00+07:00'],
  ['half an hour beside the others', () => dayjs(instant).tz('Asia/Kolkata'), '2026-12-24T20:02:31+05:30'],
  ['in winter', () => dayjs('2026-01-24T12:00:00Z').tz('Europe/London'), '2026-01-24T12:00:00Z'],
  ['in summer', () => dayjs('2026-07-24T12:00:00Z').tz('Europe/London'), '2026-07-24T13:00:00+01:00'],
  ['a wall clock', () => dayjs.tz('2026-03-29 07:30', 'Asia/Jakarta'), '2026-03-29T07:30:00+07:00'],
  ['in a form', () => dayjs.tz('24/12/26', 'DD/MM/YY', 'Asia/Tokyo'), '2026-12-24T00:00:00+09:00'],
  ['kept', () => dayjs('2026-07-01T08:00').tz('America/New_York', true), '2026-07-01T08:00:00-04:00'],
  ['from zone to zone', () => dayjs.tz('2026-07-01', 'Asia/Tokyo').tz('America/New_York'), '2026-06-30T11:00:00-04:00'],
  ['start of a day', () => dayjs(instant).tz('Asia/Tokyo').startOf('day'), '2026-12-24T00:00:00+09:00'],
  [
    'start of a day on which clocks change',
    () => dayjs('2026-03-08T16:00:00Z').tz('America/New_York').startOf('day'),
    '2026-03-08T00:00:00-05:00',
  ],
])('%s, as phones read dates', (_, read, expected) => {
  const date = read();
  expect(date.format()).toBe(expected);
  // `format()` leaves out the milliseconds, so the 7 of `instant` have to be added to the expected
  // time.
  expect(date.valueOf()).toBe(new EngineDate(expected).valueOf() + date.millisecond());
});
