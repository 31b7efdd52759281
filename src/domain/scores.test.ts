import { getFinalScoreDeduction, newCountScore } from '@/domain/records/functional/deduction-scores';
import { countWeightedScore, getFinalScoreQuestion, getWeight } from '@/domain/records/functional/weighted-scores';

import { type Question } from './question';
import { roundInTwoDecimalPlaces } from './rounding';
import { getFinalScore, getFinalScorePercentage, getTotalScore } from './scores';

const scale: Question = { type: 'score', score: 10, answer: 7 };
const choice: Question = {
  type: 'multiple-choice-score',
  answer: 'Fair',
  multipleChoiceScore: [
    { label: 'Poor', score: 0 },
    { label: 'Fair', score: 5 },
    { label: 'Good', score: 10 },
  ],
};

test.each<[string, Question[], number, number, number]>([
  ['a weight', [{ ...scale, scoreWeight: 20 }], 14, 20, 70],
  ['a weight of 0', [{ ...scale, scoreWeight: 0 }], 7, 10, 70],
  ['a choice', [choice], 5, 10, 50],
  ['a choice with a weight', [{ ...choice, scoreWeight: 20 }], 10, 20, 50],
  ['not applicable', [scale, { ...scale, answer: 'not-applicable', scoreWeight: 20 }], 7, 10, 70],
  ['a weight without a scale', [{ ...scale, score: 0, scoreWeight: 20 }], 0, 20, 0],
  ['nothing scored', [{ type: 'binary', answer: 'green-flag' }], 0, 0, NaN],
])('achieved and attainable points: %s', (_, questions, final, total, percentage) => {
  expect(getFinalScore(questions)).toBe(final);
  expect(getTotalScore(questions)).toBe(total);
  expect(getFinalScorePercentage(questions)).toBe(percentage);
});

test('halves go up on both sides of 0', () => {
  expect([-0.125, 0.125].map(roundInTwoDecimalPlaces)).toEqual([-0.12, 0.13]);
});

test('deduction counts each category once and only losses', () => {
  const questions: Question[] = [
    { ...scale, answer: -5, category: 'Food Safety', categoryWeights: 60 },
    { ...scale, answer: 9, category: 'food/safety', categoryWeights: 60 },
    {
      ...choice,
      answer: 'Bad',
      multipleChoiceScore: [{ label: 'Bad', score: -10 }],
      category: 'Service',
      categoryWeights: 40,
    },
  ];
  expect(getFinalScoreDeduction(questions, 100)).toEqual({ score: 95.7, percentage: 95.7 });
  expect(newCountScore({ questions }, { deductionToggle: true })).toBeCloseTo(0.957);
});

test('a final score of 0 is 1 by deduction and -1 by questions', () => {
  const questions: Question[] = [{ ...choice, answer: 'Bad', multipleChoiceScore: [{ label: 'Bad', score: -10 }] }];
  expect(newCountScore({ questions }, { deductionToggle: true, maxScore: 10 })).toBe(1);
  expect(newCountScore({ questions: [{ ...scale, answer: 0, scoreWeight: 1 }] }, {})).toBe(-1);
  expect(newCountScore({ questions: [] }, {})).toBe(-1);
});

test('weighted scores of single questions', () => {
  const weighted = { ...scale, scoreWeight: 2.5 };
  expect([weighted, choice, { ...choice, answer: '' }].map(countWeightedScore)).toEqual([1.75, 0.33, 'N/A']);
  expect([weighted, scale, choice].map(getWeight)).toEqual(['2.5', 'N/A', '15']);
  expect(getFinalScoreQuestion([weighted, choice])).toEqual({ score: 6.75, percentage: 54 });
});
