/*
 * Lists the ways to pass a questionnaire. Compare the values whole: 'Total Score' is also the
 * start of 'Total Score By Question'. `TOTAL_FAILED` has no form by question or category.
 */
import { type ValueOf } from '@/domain/value-of';

/** What a questionnaire is passed by. */
export const PassingTypes = {
  TOTAL_SCORE: 'Total Score',
  TOTAL_PERCENTAGE: 'Total Percentage',
  TOTAL_FAILED: 'Total Failed',
  TOTAL_SCORE_BY_QUESTION: 'Total Score By Question',
  TOTAL_SCORE_BY_CATEGORY: 'Total Score By Category',
  TOTAL_PERCENTAGE_BY_QUESTION: 'Total Percentage By Question',
  TOTAL_PERCENTAGE_BY_CATEGORY: 'Total Percentage By Category',
} as const;
export type PassingTypes = ValueOf<typeof PassingTypes>;
