import { type Dayjs } from './dates';

/** "2026-51": the calendar year of the day and its ISO week. Around New Year the two don't belong together. */
export function getWeekKey(day: Dayjs): string {
  const thursday = day.add(4 - (day.day() || 7), 'day');
  const week = Math.ceil((thursday.diff(thursday.startOf('year'), 'day') + 1) / 7);
  return `${day.format('YYYY')}-${String(week).padStart(2, '0')}`;
}

/** "2026-12" */
export const getMonthKey = (day: Dayjs) => day.format('YYYY-MM');

/** A week or month, by the keys that something in it may have. */
export interface Period {
  /** That of the day itself comes first. */
  keys: string[];
  /** Whether a key belongs to an earlier one. */
  isOver(key: string): boolean;
}

/** The week of a day. That of New Year has two keys, and one of them may also mean a week at the other end of its year. */
export function getWeek(day: Dayjs): Period {
  const monday = day.subtract((day.day() || 7) - 1, 'day');
  const keys = [day, monday].map(getWeekKey);
  const notOver = [...keys, getWeekKey(day.endOf('year'))];
  // The year of its Thursday is that of the week.
  const inOrder = getWeekKey(monday.add(3, 'day'));
  return { keys, isOver: (key) => key < inOrder && !notOver.includes(key) };
}

export function getMonth(day: Dayjs): Period {
  const month = getMonthKey(day);
  return { keys: [month], isOver: (key) => key < month };
}
