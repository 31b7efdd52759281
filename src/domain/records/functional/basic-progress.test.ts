/*
 * Pins down what `getQuestionnaireProgress` returns for absent, emptied and not-applicable answers
 * and for follow-up questions.
 */
import { type Question } from '@/domain/question';

import { getQuestionnaireProgress } from './basic-progress';

test('a nested map follows the follow-up questions; videos are asked for by their minimum', () => {
  const followUp: Question = { type: 'number', answer: 1, videoMinimum: 1, videoLimit: 0 };
  const questions: Question[] = [
    { type: 'binary' },
    { type: 'binary', answer: '' },
    { type: 'number', answer: 'not-applicable', photoMinimum: 1 },
    { type: 'number', answer: 2, isConditional: true, conditionalQuestion: { conditions: { 2: [followUp] } } },
    { type: 'number', answer: 3, isConditional: true, conditionalQuestion: { conditions: {} } },
  ];
  // Position 2 is false because the required photo is missing even though the answer is
  // 'not-applicable'; position 4 is an empty map, as no condition fits its answer 3.
  expect(getQuestionnaireProgress(questions)).toEqual({ 0: true, 1: false, 2: false, 3: { 0: false }, 4: {} });
});
