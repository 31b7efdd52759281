import { dayjs } from '@/domain/dates';

/** What stands above the pictures of a day, "YYYY-MM-DD"; in English in every language. */
export function getSectionLabel(key: string): string {
  const day = dayjs(key);
  const now = dayjs();
  const days = now.diff(day, 'day');
  if (days === 0) return 'Today';
  if (days === 1) return 'Yesterday';
  const isThisYear = day.year() === now.year();
  if (days <= 7 && isThisYear) return day.format('dddd');
  return day.format(isThisYear ? 'MMMM D' : 'MMMM D, YYYY');
}
