/*
 * Guards one rule across several counters: follow-up questions count only while the current answer
 * opens them. The tests build their questions with `opening` and read the flags from them, in
 * places also the progress, the categories and the report's tally. The counters have to agree on
 * what is open, but not on how deep they look.
 */
import { getTotalQuestionsAnswered } from '@/domain/records/functional/basic-progress';
import { countReportScore } from '@/domain/records/functional/report-tally';

import { getQuestionFlagCount, getQuestionFlagCountPerCategory } from './flag-counts';
import { type Question } from './question';
import { calculateQuestionProgress } from './questionnaire-progress';

/**
 * The follow-ups are filed under the answer's own text, so they match it from the start.
 * Overriding `answer` afterwards leaves the old key in place.
 */
const opening = (answer: Question['answer'], followUps: Question[]): Question => ({
  type: 'number',
  answer,
  isConditional: true,
  conditionalQuestion: { conditions: { [String(answer)]: followUps } },
});

test('an answer of 0 opens its follow-up questions in the progress and in every count alike', () => {
  const red: Question = { type: 'binary', answer: 'red-flag', category: 'Stock' };
  const question = opening(0, [red]);

  expect(calculateQuestionProgress(question).progressDetail).toEqual({
    isCompleted: true,
    isConditionalQuestionCompleted: false,
    conditionalQuestionProgress: { 0: { flagColor: 'red-flag', isCompleted: false } },
  });
  // The one red flag is the follow-up's; the number question above it adds none.
  expect(getQuestionFlagCount([question])).toEqual({ 'green-flag': 0, 'yellow-flag': 0, 'red-flag': 1 });
  expect(getQuestionFlagCountPerCategory([question])).toEqual({ Stock: { 'red-flag': 1 } });
  expect(countReportScore({ questions: [question] }).flag.red).toBe(1);
  expect(getTotalQuestionsAnswered([opening(0, [{ type: 'open', answer: '' }])])).toBe(0);
});

// In the second row the key still matches the answer, so `isConditional` alone keeps the follow-up
// shut. The third looks for 2 where only 1 is filed.
test.each<[string, Question]>([
  ['no answer', opening('', [{ type: 'binary', answer: 'red-flag' }])],
  [
    'a question that has lost its condition',
    { ...opening(1, [{ type: 'binary', answer: 'red-flag' }]), isConditional: false },
  ],
  ['an answer without follow-up questions', { ...opening(1, []), answer: 2 }],
  ['a typed word that every object knows', { ...opening(1, []), type: 'open', answer: 'constructor' }],
])('%s opens nothing', (_, question) => {
  expect(getQuestionFlagCount([question])['red-flag']).toBe(0);
});

test('the report counts follow-up questions at every depth, the categories one level under the first one', () => {
  const deep = opening('yes', [{ type: 'binary', answer: 'yellow-flag' }]);
  const question: Question = {
    ...opening('red-flag', [
      { type: 'binary', answer: 'green-flag', category: ' Kitchen ' },
      { ...deep, category: 'Bar' },
    ]),
    type: 'binary',
    category: 'Shop',
  };
  expect(getQuestionFlagCount([question])).toEqual({ 'green-flag': 1, 'yellow-flag': 1, 'red-flag': 1 });
  // The green flag goes under the first follow-up's category, trimmed to `Kitchen`. The yellow one
  // lies two levels down, so neither it nor `Bar` appears.
  expect(getQuestionFlagCountPerCategory([question])).toEqual({
    Kitchen: { 'green-flag': 1 },
    Shop: { 'red-flag': 1 },
  });
});
