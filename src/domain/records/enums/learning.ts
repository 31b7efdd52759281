/*
 * Holds the access types of learning content and the field names of the quiz details, each as a
 * constant and as a type of the same name.
 */
import { type ValueOf } from '@/domain/value-of';

/** Who may open learning content. */
export const LMSAccessType = {
  PUBLIC: 'public',
  PRIVATE: 'private',
} as const;
export type LMSAccessType = ValueOf<typeof LMSAccessType>;

/** The fields shown in the details of a quiz. */
export const QuizViewDetailsConfig = {
  QUIZ_NAME: 'quizName',
  CURRENT_STATE: 'currentState',
  ASSOCIATED_COURSE: 'associatedCourse',
  ASSOCIATED_LESSON: 'associatedLesson',
  CREATED_DATE: 'createdAt',
  LAST_UPDATE_DATE: 'lastUpdatedAt',
  CREATED_BY: 'createdBy',
  PASS_PERCENTAGE: 'passPercentage',
  NUMBER_OF_QUESTIONS: 'numberOfQuestions',
  TIME_LIMIT: 'timeLimit',
  PASS_CRITERIA: 'passCriteria',
  MAX_ATTEMPTS: 'maxAttempts',
  TIME_LIMIT_BEFORE_RETRY: 'timeLimitBeforeRetry',
} as const;
/**
 * Made of the field names, which don't follow from the member names: `CREATED_DATE` is 'createdAt'
 * and `LAST_UPDATE_DATE` is 'lastUpdatedAt'.
 */
export type QuizViewDetailsConfig = ValueOf<typeof QuizViewDetailsConfig>;
