import { type Question } from '@/domain/question';

import { isReviewAllowed } from './listed-questions';
import { groupQuestions } from './overview-sections';

const open = (content: string, more: Partial<Question> = {}): Question => ({
  type: 'open',
  content,
  category: 'Kitchen ',
  ...more,
});
const answered = { comment: 'Yes', answer: 'open-ended' };
const questions: Question[] = [
  open('Is the floor clean?', { ...answered, answerRequired: true }),
  open('Who was there?', { category: ' Staff' }),
  {
    type: 'multiple-choice',
    content: 'Fridge',
    category: 'Kitchen',
    answer: 'Warm',
    isConditional: true,
    conditionalQuestion: {
      conditions: {
        Warm: [open('How warm?', answered), open('Since when?', { answerRequired: true })],
        Cold: [open('?')],
      },
    },
  },
];

const numbers = (filter: Partial<Parameters<typeof groupQuestions>[1]> = {}) => {
  const { unanswered, answered } = groupQuestions(questions, { search: '', isRequiredOnly: false, ...filter });
  const texts = (sections: typeof answered) =>
    sections.map(({ title, questions, total }) => `${title} ${questions.map(({ no }) => no)} of ${total}`);
  return { unanswered: texts(unanswered), answered: texts(answered) };
};

test('each question stands in its category, on the tab of its own answer', () => {
  expect(numbers()).toEqual({ unanswered: ['Staff 2 of 1', 'Kitchen 3b of 4'], answered: ['Kitchen 1,3,3a of 4'] });
  expect(numbers({ isRequiredOnly: true })).toEqual({ unanswered: [], answered: ['Kitchen 1 of 1'] });
  expect(numbers({ search: 'WARM ' })).toEqual({ unanswered: [], answered: ['Kitchen 3a of 1'] });
});

test('a report can be reviewed when nothing required is open, follow-up questions included', () => {
  expect(isReviewAllowed([])).toBe(false);
  expect(isReviewAllowed(questions.slice(0, 2))).toBe(true);
  expect(isReviewAllowed(questions)).toBe(false);
  expect(isReviewAllowed([open('Required', { answerRequired: true, answer: 'not-applicable' })])).toBe(true);
});
