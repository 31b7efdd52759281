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
