import { type FillRule } from './fill-rules';

/** Defaults for a time, in the form in which the record keeps it. The source's own value stays as it is. */
export const now = (_: unknown, time: Date) => new Date(time);
export const nowAsText = (_: unknown, time: Date) => time.toISOString();
export const nowAsNumber = (_: unknown, time: Date) => time.getTime();

/** From a date, milliseconds since the epoch or an ISO 8601 text. Anything else gives an invalid date. */
export const toDate = (value: unknown) => new Date(value as Date | number | string);

export const dateOrNow: FillRule<Date> = (given, filling) => toDate(given || filling.now);
export const dateOrNull: FillRule<Date | null> = (given) => (given ? toDate(given) : null);

/** The time as ISO 8601 text in UTC, or now. Throws for what is no time. */
export const dateText: FillRule<string> = (given, filling) => dateOrNow(given, filling).toISOString();
