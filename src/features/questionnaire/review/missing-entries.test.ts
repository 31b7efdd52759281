/*
 * Checks how errors become one sentence: question numbers count from 1, and signature and selfie
 * share a text when both lack.
 */
import { createAccessor } from '@/i18n/accessor';
import english from '@/i18n/en';

import { getMissingEntriesText } from './missing-entries';

const needsText = (message: string) => ({ type: 'required', message });
/**
 * Position 2, not 0, shows that any slot of the list is found.
 */
const signature = { 'signatures[2].path': needsText('Please add your signature') };
const selfie = { 'selfieSignatures[0].path': needsText('Please add your selfie signature') };

// Key [11] must give 12, so positions with two digits are read whole.
test.each([
  [{}, ''],
  [
    { 'questions[1].answer': needsText('Answer is required'), 'questions[11].comment': needsText('Please type') },
    'Question 2 Answer is required, Question 12 Please type',
  ],
  [signature, 'Please add your signature'],
  [selfie, 'Please add your selfie signature'],
  [{ ...signature, ...selfie }, 'Please add your selfie and signature'],
])('%j', (errors, text) => {
  expect(getMissingEntriesText(errors, createAccessor(english).questionnaire)).toBe(text);
});
