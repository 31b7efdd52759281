/** Which sample data a reset makes. A new scenario is one more name here. */
export const scenarios = ['default'] as const;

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
