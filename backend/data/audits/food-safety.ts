/*
 * Describes a hygiene audit as plain data, with one set of limits and remedies shared by its
 * temperature questions; `section` completes each question with its category and defaults.
 */
import { section } from './section';

/**
 * Spread into the questions on the fridge and the freezer, so a change here reaches both. Their
 * red ranges end at 60, and the freezer's green one begins at -40: move those along with the
 * limits.
 */
const coldness = {
  minRange: -40,
  maxRange: 60,
  potentialRemedies: ['Move the food to a working unit', 'Throw the food away', 'Call the cooling service'],
};

/**
 * `section` spreads a question over the defaults, so `answerRequired: false` wins over the usual
 * true. It also makes the category's ID from the heading: 'Personal Hygiene' becomes
 * 'personal-hygiene', and a new heading means a new ID.
 */
export const foodSafety = {
  questionnaireIndexID: 'food-safety',
  title: 'Food Safety and Hygiene',
  questions: [
    ...section('Personal Hygiene', [
      { type: 'binary', content: 'Do all food handlers wear a clean apron and a hair cover?' },
      { type: 'binary', content: 'Are soap, warm water and paper towels at the hand basin?' },
      { type: 'binary-with-red-flag', content: 'Are cuts covered with blue plasters?', answerRequired: false },
    ]),
    ...section('Storage', [
      {
        type: 'range-flag',
        content: 'Temperature of the fridge in °C',
        ...coldness,
        rangeOptions: [
          { rangeFrom: 0, rangeTo: 5, flag: 'green' },
          { rangeFrom: 5, rangeTo: 60, flag: 'red' },
        ],
      },
      {
        type: 'range-flag',
        content: 'Temperature of the freezer in °C',
        ...coldness,
        rangeOptions: [
          { rangeFrom: -40, rangeTo: -18, flag: 'green' },
          { rangeFrom: -18, rangeTo: -15, flag: 'yellow' },
          { rangeFrom: -15, rangeTo: 60, flag: 'red' },
        ],
      },
      {
        type: 'checklist',
        content: 'Which of these apply to the store room?',
        checklistsV2: [
          { label: 'Food stands off the floor' },
          { label: 'Raw and cooked food are apart' },
          { label: 'Open packs carry a date' },
          { label: 'Signs of pests', hasRedFlag: true },
        ],
      },
    ]),
    ...section('Cleaning', [
      { type: 'date-time', content: 'When was the last deep clean?' },
      { type: 'score', content: 'How clean are the preparation surfaces?', score: 10, scoreWeight: 20 },
      { type: 'open', content: 'What should be cleaned before the next visit?', answerRequired: false },
    ]),
  ],
};
