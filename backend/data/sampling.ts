/**
 * Which sample data there are. A reset makes the first ones. With those of "anywhere", which a new data file begins
 * with, nobody has to be in Indonesia to check in. The others are for measurements: many audits, one with
 * 300 questions; 10,000 issues, and 100 beside them; a warehouse with 5,000 products; 20,000 pictures;
 * 900 reports of today with as many notifications; and 10,000 files of the repository, and 100 beside them.
 */
export const scenarios = [
  'default',
  'anywhere',
  'large',
  'issues',
  'few-issues',
  'stock',
  'gallery',
  'reports',
  'files',
  'few-files',
] as const;

/** What sample data may depend on: all dates are relative to `now`. */
export interface Sampling {
  now: Date;
  scenario: (typeof scenarios)[number];
  demoPasswordHash: string;
}

const dayMs = 86_400_000;

/** ISO text of the moment that many days before `now`; a negative number looks ahead. */
export function daysBefore(now: Date, days: number): string {
  return new Date(now.getTime() - days * dayMs).toISOString();
}

/** The days, as "YYYY-MM-DD", that are today on some phone: it may be in any time zone. */
export function possibleTodays(now: Date): string[] {
  const dates = [-12, 0, 14].map((hours) => daysBefore(now, -hours / 24).slice(0, 10));
  return [...new Set(dates)];
}
