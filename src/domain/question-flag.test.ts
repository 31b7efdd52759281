import { type Question } from './question';
import { getQuestionFlagColor } from './question-flag';

const redThenGreen = {
  type: 'range-flag',
  minRange: 0,
  maxRange: 20,
  rangeOptions: [
    { rangeFrom: 0, rangeTo: 10, flag: 'red' },
    { rangeFrom: 11, rangeTo: 30, flag: 'green' },
  ],
} as const satisfies Partial<Question>;
const range = (answer: Question['answer'], flags: ('red' | 'yellow')[] = []): Question => ({
  ...redThenGreen,
  rangeOptions: flags.length
    ? flags.map((flag) => ({ rangeFrom: 0, rangeTo: 1, flag }))
    : [...redThenGreen.rangeOptions],
  answer,
});
const score = (answer: Question['answer'], more: Partial<Question> = {}): Question => ({
  type: 'score',
  score: 10,
  answer,
  ...more,
});
const checklistsV2 = [{ label: 'Clean' }, { label: 'Pests', hasRedFlag: true }];

test.each<[string, Question, 'green-flag' | 'yellow-flag' | 'red-flag' | undefined]>([
  ['a binary answer is its own flag', { type: 'binary', answer: 'red-flag' }, 'red-flag'],
  ['not applicable has none', { type: 'binary', answer: 'not-applicable' }, undefined],
  [
    'a choice has the flag stored beside it',
    { type: 'multiple-choice-score', answer: 'Good', flag: 'green-flag' },
    'green-flag',
  ],

  ['the first matching range decides', range(10), 'red-flag'],
  ['between the ranges, where green is defined', range(10.5), 'red-flag'],
  ['outside red and yellow ranges', range(5, ['red', 'yellow']), 'green-flag'],
  ['outside yellow ranges', range(5, ['yellow']), undefined],
  ['above the question, inside an option', range(21), undefined],
  ['a decimal that is being typed', range('12.'), undefined],
  ['a number as text', range('12'), 'green-flag'],
  ['no number', range('twelve'), undefined],
  ['blanks', range('  '), undefined],

  ['80 %', score(8), 'green-flag'],
  ['50 %', score(5), 'yellow-flag'],
  ['less', score(4.9), 'red-flag'],
  ['the bottom of a scale', score(0), 'red-flag'],
  ['the middle of a scale from minus to plus', score(0, { negativeScoreToggle: true }), 'yellow-flag'],
  ['below the middle', score(-1, { negativeScoreToggle: true }), 'red-flag'],
  ['no answer', score(''), undefined],
  ['a scale without a top, something', score(3, { score: 0 }), 'green-flag'],
  ['a scale without a top, nothing', score(0, { score: 0 }), 'red-flag'],

  ['a red item chosen', { type: 'checklist', answers: ['Clean', 'Pests'], checklistsV2 }, 'red-flag'],
  ['no red item chosen', { type: 'checklist', answers: ['Clean'], checklistsV2 }, 'green-flag'],
  ['nothing chosen', { type: 'checklist', answers: [], checklistsV2 }, undefined],
  ['a checklist without items', { type: 'checklist', answers: ['Clean'] }, undefined],

  ['an open question that raises an issue', { type: 'open', isTriggerIssue: true, issueFlag: 'yellow' }, 'yellow-flag'],
  ['an open question that raises none', { type: 'open', issueFlag: 'red' }, undefined],
  ['a number', { type: 'number', answer: 3 }, undefined],
])('%s', (_, question, flag) => {
  expect(getQuestionFlagColor(question)).toBe(flag);
});
