import { type color } from '@/ui';

/** Percentages from 0 to 100. */
export interface WeekScore {
  /** How the week is called. */
  week?: string;
  score?: { healthScore?: number };
}

/** The colour of a score in percent. */
export function getColor(score: number): keyof typeof color & `indicator${string}` {
  if (score <= 20) return 'indicatorred';
  return score <= 50 ? 'indicatoryellow' : 'indicatorgreen';
}

export interface WeekBars {
  label: string;
  user: number;
  overall: number;
}

/** The weeks of the user, each beside the organisation's at the same place. */
export function mapToBarChartData(userWeeks: WeekScore[], organizationWeeks: WeekScore[]): WeekBars[] {
  return userWeeks.map(({ week, score }, index) => ({
    label: week || `Week ${index + 1}`,
    user: score?.healthScore ?? 0,
    overall: organizationWeeks[index]?.score?.healthScore ?? 0,
  }));
}

/** How high the chart must be for its highest bar, and where its lines stand. */
export function calcMaxStepValue(weeks: WeekBars[]): { maxValue: number; step: number } {
  const highest = Math.max(0, ...weeks.flatMap(({ user, overall }) => [user, overall]));
  if (highest < 20) return { maxValue: 20, step: 5 };
  return { maxValue: highest < 50 ? 50 : 100, step: 20 };
}
