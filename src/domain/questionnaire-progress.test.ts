/*
 * Checks which answers finish a question, and that recomputing one question gives the same record
 * as recomputing them all. The table feeds single questions to calculateQuestionProgress and looks
 * only at isCompleted. The tests after it build whole records with getQuestionnaireProgress and
 * compare them with an incremental update or with the starting record.
 */
import { type Question } from './question';
import {
  calculateQuestionProgress,
  getActiveQuestionProgress,
  getQuestionnaireProgress,
  initialQuestionnaireProgress,
} from './questionnaire-progress';

const checklistsV2 = [{ label: 'Pests', hasRedFlag: true }];
/**
 * Red covers the whole scale from 0 to 10, so any answer within it needs a comment.
 */
const rangeOptions = [{ rangeFrom: 0, rangeTo: 10, flag: 'red' as const }];
/**
 * Has no answer of its own. The rows add one: 5 lies within the scale and is red, 11 lies outside
 * it and stays incomplete even with a comment.
 */
const range: Question = { type: 'range-flag', minRange: 0, maxRange: 10, rangeOptions };
/**
 * Answered, but with no options that could give the answer a flag.
 */
const choice: Question = { type: 'multiple-choice-score', answer: 'Good' };

// In the rows about files the answer 1 already passes as a number, so only the attachments decide.
// The rows with 0 make sure that a falsy answer still counts as one.
test.each<[string, Question, boolean]>([
  ['green', { type: 'binary', answer: 'green-flag' }, true],
  ['red without a comment', { type: 'binary', answer: 'red-flag' }, false],
  ['red with a comment', { type: 'binary', answer: 'red-flag', comment: 'Broken' }, true],
  ['a comment without an answer', { type: 'binary', answer: '', comment: 'Broken' }, false],

  ['a choice without a flag', choice, false],
  ['a choice without a flag, with a comment', { ...choice, comment: 'Fine' }, true],

  ['a red range without a comment', { ...range, answer: 5 }, false],
  ['a red range with a comment', { ...range, answer: 5, comment: 'Cold' }, true],
  ['out of range with a comment', { ...range, answer: 11, comment: 'Hot' }, false],
  ['the middle of a scale', { type: 'score', score: 5, negativeScoreToggle: true, answer: 0 }, false],

  ['a red item', { type: 'checklist', answers: ['Pests'], checklistsV2 }, false],
  ['an empty list of items', { type: 'checklist', answers: ['Pests'], checklistsV2: [] }, true],
  ['an old checklist without its unit', { type: 'checklist', answers: ['Pests'], uomOptions: ['kg'] }, false],

  ['0', { type: 'number', answer: 0 }, true],
  ['a slip of the finger in a number', { type: 'number', answer: '1O' }, false],
  ['0 without its unit', { type: 'number', answer: 0, uomOptions: ['kg'] }, false],
  ['0 with its unit', { type: 'number', answer: 0, uomOptions: ['kg'], uom: 'kg' }, true],

  ['a date and time', { type: 'date-time', answer: '31-12-1997 22:23' }, true],
  ['hour 24', { type: 'date-time', answer: '31-12-1997 24:00' }, false],
  ['the year first', { type: 'date-time', answer: '1997-12-31' }, false],
  ['seconds', { type: 'date-time', answer: '31-12-1997 22:23:00' }, false],

  ['an open question with its comment', { type: 'open', answer: '', comment: 'All well' }, true],
  ['an open question without', { type: 'open' }, false],

  ['too few photos', { type: 'number', answer: 1, photoMinimum: 2, photos: ['a'] }, false],
  ['not applicable without its photos', { type: 'number', answer: 'not-applicable', photoMinimum: 2 }, true],
  ['fewer videos than the limit', { type: 'number', answer: 1, videoLimit: 1 }, false],
  ['fewer videos than the minimum', { type: 'number', answer: 1, videoMinimum: 1 }, true],
  ['too few documents', { type: 'number', answer: 1, documentMinimum: 1 }, false],
])('%s', (_, question, isCompleted) => {
  expect(calculateQuestionProgress(question).isCompleted).toBe(isCompleted);
});

test('one changed answer leaves the rest of the record', () => {
  const questions: Question[] = [
    { type: 'binary', answer: 'red-flag' },
    { type: 'binary', answer: 'green-flag' },
    { type: 'binary' },
  ];
  // Red without a comment and no answer at all are both incomplete, so only the green question at
  // position 1 counts.
  const before = getQuestionnaireProgress(questions);
  expect(before).toMatchObject({
    progress: { 0: false, 1: true, 2: false },
    count: 1,
    flagColors: { 0: 'red-flag', 1: 'green-flag', 2: undefined },
    flagCount: { 'green-flag': 1, 'yellow-flag': 0, 'red-flag': 1 },
  });

  const changed: Question = { type: 'binary', answer: 'green-flag' };
  const after = getActiveQuestionProgress(changed, 0, before);
  // The update returns no total, so 0 is added to match what the full computation gives.
  expect({ ...after, total: 0 }).toEqual(getQuestionnaireProgress([changed, ...questions.slice(1)]));
  // The update must not write to the record it was given: the old count stays 1 while the new one
  // is 2.
  expect(before.count).toBe(1);
});

test('no questions give the first record', () => {
  // toBe compares identity: the very same object comes back, not an equal copy.
  expect(getQuestionnaireProgress([])).toBe(initialQuestionnaireProgress);
  expect(initialQuestionnaireProgress.count).toBe(0);
});
