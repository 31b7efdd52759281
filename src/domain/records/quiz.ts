/*
 * Holds quizzes, the settings for taking them and the attempts made, together with the fixed
 * values that these use. A `Quiz` carries its settings in `advanceConfiguration`, and a
 * `QuizResult` refers to its quiz by `quizID`. A new result has `passed` at `null` even if the
 * source says otherwise, so the outcome has to be set after it is built. Creation times of quizzes
 * come from `now`, start times of attempts from `nowAsNumber`.
 */
import { type UnitOfTimeEnum } from '@/domain/records/enums/time-units';
import { type ValueOf } from '@/domain/value-of';

import { always, ifAbsent, or } from './fill-rules';
import { record } from './record';
import { now, nowAsNumber } from './times';

/** The kinds of quiz questions. Audits have `QuestionTypes`. */
export const QuestionType = {
  MULTIPLE_CHOICE: 'Multiple Choice',
  YES_NO: 'Yes/No',
} as const;
/**
 * Same name as the object above: the object is for values, this is for annotations.
 */
export type QuestionType = ValueOf<typeof QuestionType>;

export const QuizAssociationType = {
  COURSE: 'Course',
  LESSON: 'Lesson',
  TOPIC: 'Topic',
} as const;
export type QuizAssociationType = ValueOf<typeof QuizAssociationType>;

/**
 * `Quiz` falls back to `'draft'`, so a quiz doesn't count as published unless the source says so.
 */
export const QuizState = {
  DRAFT: 'draft',
  PUBLISHED: 'published',
  DISABLED: 'disabled',
} as const;
export type QuizState = ValueOf<typeof QuizState>;

/**
 * `NONE` goes with a value of 0 in the default settings of a quiz.
 */
export const QuizPassCriteriaType = {
  PERCENTAGE: 'percentage',
  POINTS: 'points',
  QUESTIONS: 'questions',
  NONE: 'none',
} as const;
export type QuizPassCriteriaType = ValueOf<typeof QuizPassCriteriaType>;

/**
 * `QuizResult` falls back to `'in_progress'`, not to `'not_started'`: a result stands for an
 * attempt that has begun.
 */
export const QuizResponseStatus = {
  NOT_STARTED: 'not_started',
  IN_PROGRESS: 'in_progress',
  COMPLETED: 'completed',
} as const;
export type QuizResponseStatus = ValueOf<typeof QuizResponseStatus>;

/** Both limits are counted in the unit beside them, in spite of their names. */
export class QuizAdvanceConfiguration extends record({
  passCriteria: or<{ type: QuizPassCriteriaType; value: number }>({ type: 'none', value: 0 }),
  maxQuestions: ifAbsent(0),
  timeLimitType: or<UnitOfTimeEnum>('minutes'),
  timeLimitMins: ifAbsent(0),
  maxRetries: ifAbsent(0),
  timeLimitBeforeRetryType: or<UnitOfTimeEnum>('minutes'),
  timeLimitBeforeRetryMins: ifAbsent(0),
}) {}

/**
 * The default settings are given as a function, so no settings object is made when the module
 * loads. `updatedAt` falls back to `null` while `createdAt` falls back to the current time, which
 * tells a quiz that was never edited from one that was.
 */
export class Quiz extends record({
  quizID: or(''),
  organizationID: or(''),
  title: or(''),
  description: or(''),
  state: or<QuizState>('draft'),
  questions: or([]),
  associations: or([]),
  advanceConfiguration: or(() => new QuizAdvanceConfiguration({})),
  publishedDate: or(null),
  createdByID: or(''),
  createdByName: or(''),
  createdAt: or(now),
  updatedByID: or(''),
  updatedByName: or(''),
  updatedAt: or<Date | null>(null),
}) {}

/** One attempt. */
export class QuizResult extends record({
  organizationID: or(''),
  submitID: or(''),
  quizID: or(''),
  submittedBy: or(''),
  questions: or([]),
  attempt: or(1),
  timeLimit: or(0),
  elapsedTime: or('00:00:00'),
  passed: always<boolean | null>(null),
  score: or(0),
  totalCorrectAnswer: or(0),
  totalInCorrectAnswer: or(0),
  status: or<QuizResponseStatus>('in_progress'),
  learnerActivityID: or(''),
  startAt: or(nowAsNumber),
  endAt: or<number | null>(null),
}) {}
