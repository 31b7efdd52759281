import { type ValueOf } from './value-of';

/** The kinds of audit questions. Quizzes have their own. */
export const QuestionTypes = {
  OPEN: 'open',
  NUMBER: 'number',
  INVENTORY: 'inventory',
  INVENTORY_V2: 'inventory-v2',
  BINARY: 'binary',
  BINARY_WITH_RED_FLAG: 'binary-with-red-flag',
  SCORE: 'score',
  MULTIPLE_CHOICE: 'multiple-choice',
  MULTIPLE_CHOICE_SCORE: 'multiple-choice-score',
  CHECKLIST: 'checklist',
  RANGE_FLAG: 'range-flag',
  COMPETITOR: 'competitor',
  WEIGHTED_SCORE: 'weighted-score',
  DATE_TIME: 'date-time',
} as const;
export type QuestionTypes = ValueOf<typeof QuestionTypes>;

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
