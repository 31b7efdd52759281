import { type Dayjs } from './dates';

/** "2026-51": the calendar year of the day and its ISO week. Around New Year the two don't belong together. */
export function getWeekKey(day: Dayjs): string {
  const thursday = day.add(4 - (day.day() || 7), 'day');
  const week = Math.ceil((thursday.diff(thursday.startOf('year'), 'day') + 1) / 7);
  return `${day.format('YYYY')}-${String(week).padStart(2, '0')}`;
}

/** "2026-12" */
export const getMonthKey = (day: Dayjs) => day.format('YYYY-MM');
