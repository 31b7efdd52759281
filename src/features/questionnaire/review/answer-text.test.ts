/*
 * Checks which part of a question is shown as its answer: the comment for texts, otherwise the
 * answer in words or with its unit.
 */
import { type Question } from '@/domain/question';
import { createAccessor } from '@/i18n/accessor';
import english from '@/i18n/en';

import { getAnswerText } from './answer-text';

// The comments 'Broken' and 'About' must not appear, as those answers speak for themselves.
test.each<[Question, string]>([
  [{ type: 'open', answer: 'open-ended', comment: 'Clean' }, 'Clean'],
  // A type without an input of its own is answered in words, too.
  [{ type: 'inventory', answer: 'open-ended', comment: '12 bottles' }, '12 bottles'],
  [{ type: 'inventory', answer: 'not-applicable', comment: 'not-applicable' }, 'N/A'],
  [{ type: 'binary', answer: 'red-flag', comment: 'Broken' }, 'Red Flag'],
  [{ type: 'number', answer: 7, uom: 'kg', comment: 'About' }, '7 kg'],
])('%j', (question, text) => {
  expect(getAnswerText(question, createAccessor(english) as never)).toBe(text);
});
