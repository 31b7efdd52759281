/*
 * Puts a proxy in the place of the global Date, so that texts are read by the rules below and the
 * current time comes from the device's clock. A text is tried as ISO first and then as words; if
 * neither fits, the result is NaN, and the device is told when V8 could have read it. Everything
 * else about dates is left to the engine's own Date.
 */
import { device } from './device';

/**
 * Reads dates as Hermes does (lib/VM/JSLib/DateUtil.cpp): only the ISO format and "Thu, 24 Dec 2026 14:32:31 GMT". V8 and
 * browsers read much more.
 */
const EngineDate = globalThis.Date;
const days = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
/**
 * Hours from UTC. A zone that is not listed, GMT among them, counts as 0 in readWords.
 */
const zones: Record<string, number> = { EDT: -4, EST: -5, CDT: -5, CST: -6, MDT: -6, MST: -7, PDT: -7, PST: -8 };

const isoDate = /^([+-]?\d+)(?:-(\d+)(?:-(\d+))?)?/;
const isoTime = /^[T ](\d+):(\d+)(?::(\d+)(?:\.(\d+))?)?/;
const isoZone = /^([+-])(\d\d):?(\d\d)$/;
/**
 * Day and month come in either order: "24 Dec 2026" fills groups 1 and 2, "Dec 24 2026" groups 3
 * and 4. The year is group 5 in both cases.
 */
const wordDate = /^\w{3}\D*?(?:(\d+)[-\s]\s*([A-Z][a-z]{2})[^\s-]*|([A-Z][a-z]{2})[^\s-]*[-\s]\s*(\d+))[-\s]\s*(\d+)/;
const wordTime = /^(?:[-\s]\s*(\d+):(\d+):(\d+))?\s*(?:([A-Z]{3})?(?:([+-])(\d\d)(\d\d))?(?: \([^)]*\))?)?$/;

/** Year, month from 1, day, hour, minute, second, millisecond. */
type Moment = [number, number, number, number, number, number, number];

function inLocalTime([year, month, day, ...time]: Moment) {
  // The year is set separately, because the constructor would take the years 0 to 99 for 1900 to
  // 1999.
  const date = new EngineDate(2000, 0, 1);
  date.setFullYear(year, month - 1, day);
  return date.setHours(...time);
}
function inUtc([year, month, day, ...time]: Moment) {
  const date = new EngineDate(0);
  date.setUTCFullYear(year, month - 1, day);
  return date.setUTCHours(...time);
}
/**
 * Milliseconds to take away from a time to get UTC. "-05:30" gives -(5 * 60 + 30) * 60,000 =
 * -19,800,000, so the UTC time is later.
 */
const offset = (sign: string, hours = '0', minutes = '0') =>
  (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes)) * 60_000;

function readIso(text: string) {
  const date = isoDate.exec(text);
  if (!date) return NaN;
  const day = [date[1], date[2] ?? 1, date[3] ?? 1].map(Number);
  const afterDate = text.slice(date[0].length);
  // A date alone means midnight in UTC, whereas a date with a time but no zone is local time.
  if (!afterDate) return inUtc([...day, 0, 0, 0, 0] as Moment);
  const time = isoTime.exec(afterDate);
  if (!time) return NaN;
  // The digits are a fraction of a second: "5" becomes 500 and "123456" becomes 123.
  const milliseconds = (time[4] ?? '0').padEnd(3, '0').slice(0, 3);
  const moment = [...day, ...[time[1], time[2], time[3] ?? 0, milliseconds].map(Number)] as Moment;
  const zone = afterDate.slice(time[0].length);
  if (!zone) return inLocalTime(moment);
  if (zone === 'Z') return inUtc(moment);
  const [, sign, hours, minutes] = isoZone.exec(zone) ?? [];
  return sign ? inUtc(moment) - offset(sign, hours, minutes) : NaN;
}

function readWords(text: string) {
  const date = days.includes(text.slice(0, 3)) && wordDate.exec(text);
  const time = date && wordTime.exec(text.slice(date[0].length));
  // An unknown month gives -1 + 1 = 0, which the next line turns into NaN.
  const month = date && months.indexOf(date[2] ?? date[3] ?? '') + 1;
  if (!time || !month) return NaN;
  const [, hours = 0, minutes = 0, seconds = 0, zone, sign, zoneHours, zoneMinutes] = time;
  const moment = [date[5], month, date[1] ?? date[4], hours, minutes, seconds, 0].map(Number) as Moment;
  if (sign) return inUtc(moment) - offset(sign, zoneHours, zoneMinutes);
  return zone ? inUtc(moment) - (zones[zone] ?? 0) * 3_600_000 : inLocalTime(moment);
}

function parse(text: string) {
  const iso = readIso(text);
  const time = Number.isNaN(iso) ? readWords(text) : iso;
  // Else a journey would only show what comes of it.
  if (Number.isNaN(time) && !Number.isNaN(EngineDate.parse(text))) device.fail(`Hermes reads no date like "${text}"`);
  return time;
}

/**
 * The time that the device's tasks have rested is added, so dates move on together with the
 * timers.
 */
const now = () => EngineDate.now() + device.tasks.rested();

globalThis.Date = new Proxy(EngineDate, {
  construct(target, values, newTarget) {
    const [first] = values.length ? values : [now()];
    // Only a single text needs parsing. Two or more values are year, month and so on, which the
    // engine handles itself.
    const known = values.length < 2 ? [typeof first === 'string' ? parse(first) : first] : values;
    // A subclass of Date keeps its own prototype, as its newTarget is passed on.
    return Reflect.construct(target, known, newTarget === globalThis.Date ? target : newTarget);
  },
  get(target, name) {
    if (name === 'now') return now;
    return name === 'parse' ? (text: unknown) => parse(String(text)) : Reflect.get(target, name);
  },
});
// Makes the constructor of any date the proxy too, so code that compares it with Date finds them
// equal.
EngineDate.prototype.constructor = globalThis.Date;
