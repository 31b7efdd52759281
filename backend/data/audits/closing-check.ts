/*
 * Holds the questions for closing a store as plain data; `section` adds to each its category and
 * the defaults it doesn't state.
 */
import { section } from './section';

/**
 * A check-in finds it by the `questionnaireIndexID` of the schedule, so both must change together.
 */
export const closingCheck = {
  questionnaireIndexID: 'closing-check',
  title: 'Store Closing Check',
  questions: [
    ...section('Till', [
      { type: 'number', content: 'Cash in the till at closing', uomOptions: ['IDR', 'IDR thousand'] },
      { type: 'binary', content: 'Does the cash match the sales report?' },
    ]),
    ...section('Safety', [
      {
        type: 'checklist',
        content: 'What is switched off?',
        checklistsV2: [{ label: 'Ovens' }, { label: 'Coffee machine' }, { label: 'Music' }, { label: 'Shop lights' }],
      },
      { type: 'binary', content: 'Are the back door and all windows locked?' },
      { type: 'binary-with-red-flag', content: 'Is the alarm on?' },
    ]),
  ],
};
