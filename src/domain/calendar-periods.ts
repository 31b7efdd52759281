import { type Dayjs, dayjs } from './dates';

/** Weekdays are numbers, 0 for Sunday up to 6 for Saturday. */
export const START_OF_WEEK_DAY = 0;
export const END_OF_WEEK_DAY = 6;

/** How an organisation divides its time. */
export interface Period {
  /** "week", "month", "quarter" or "year". */
  periodUnit?: string;
  /** For "week" the weekday, for "month" the day of the month on which a period begins. */
  periodStart?: number;
}

/** The first and the last day of the date's week, in days from the Sunday on or before the date. */
export function getStartEndDayOfWeek(periodUnit?: string, periodStart = START_OF_WEEK_DAY, date = new Date()) {
  if (periodUnit !== 'week') {
    return { startOfWeek: START_OF_WEEK_DAY, endOfWeek: END_OF_WEEK_DAY };
  }
  const end = periodStart + 6;
  const weekday = date.getDay();
  const shift = weekday < periodStart ? -7 : weekday > end ? 7 : 0;
  return { startOfWeek: periodStart + shift, endOfWeek: end + shift };
}

/** The seven days of the date's week, at the date's time of day. */
export function getWeekDays(date: Date, { periodStart, periodUnit }: Period) {
  const { startOfWeek } = getStartEndDayOfWeek(periodUnit, periodStart, date);
  return Array.from({ length: 7 }, (_, place) => {
    const day = new Date(date);
    day.setDate(date.getDate() - date.getDay() + startOfWeek + place);
    return day;
  });
}

/**
 * The rows of a month grid, Sunday to Saturday: as many days from the first one on as the reference day's month has.
 */
export function getWeeksForPeriod(firstDay: Dayjs, referenceDay: Dayjs) {
  const weeks: (Dayjs | undefined)[][] = [];
  const emptyWeek = () => Array.from<Dayjs | undefined>({ length: 7 });
  let week = emptyWeek();
  for (let place = 0; place < (referenceDay.daysInMonth() || 31); place++) {
    const day = firstDay.add(place, 'day');
    week[day.day()] = day;
    if (day.day() === END_OF_WEEK_DAY) {
      weeks.push(week);
      week = emptyWeek();
    }
  }
  return week.some(Boolean) ? [...weeks, week] : weeks;
}

/**
 * The period around a date. The back end is asked with these ranges and expects them as they are: a month has always 31
 * days, and a quarter or a year is the one month that holds the date.
 */
export function getDateRange({ periodUnit, periodStart }: Required<Period>, date: Date | Dayjs) {
  const day = dayjs(date).startOf('day');
  switch (periodUnit) {
    case 'week': {
      const startDate = day.subtract((day.day() - periodStart + 7) % 7, 'day');
      return { startDate, endDate: startDate.add(6, 'day') };
    }
    case 'month': {
      const daysIn = day.date() - periodStart;
      const startDate = day.subtract(daysIn >= 0 ? daysIn : 30 + daysIn, 'day');
      return { startDate, endDate: startDate.add(30, 'day') };
    }
    case 'quarter':
    case 'year':
      return { startDate: day.startOf('month'), endDate: day.endOf('month') };
    default: {
      const unit = periodUnit as Parameters<Dayjs['startOf']>[0];
      return { startDate: day.startOf(unit), endDate: day.endOf(unit) };
    }
  }
}
