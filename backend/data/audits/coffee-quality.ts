/*
 * Describes a coffee audit as plain data, in which some answers carry flags or points; `section`
 * completes each question with its category and defaults.
 */
import { section } from './section';

/**
 * The ranges for the espresso overlap and run from narrow to wide, so their order counts: 27
 * seconds lies in all three, 33 in yellow and red, 50 in red alone. Taking the first match gives
 * green, yellow and red; with red on top, everything from 0 to 90 would match red first.
 */
export const coffeeQuality = {
  questionnaireIndexID: 'coffee-quality',
  title: 'Coffee Quality',
  questions: [
    ...section('Espresso', [
      {
        type: 'range-flag',
        content: 'How many seconds does a double espresso take?',
        minRange: 0,
        maxRange: 90,
        rangeOptions: [
          { rangeFrom: 25, rangeTo: 30, flag: 'green' },
          { rangeFrom: 20, rangeTo: 35, flag: 'yellow' },
          { rangeFrom: 0, rangeTo: 90, flag: 'red' },
        ],
        potentialRemedies: ['Grind finer', 'Grind coarser', 'Clean the group head'],
      },
      {
        type: 'multiple-choice-score',
        content: 'How does it taste?',
        multipleChoiceScore: [
          { label: 'Balanced', score: 10, flag: 'green' },
          { label: 'A little sour or bitter', score: 6, flag: 'yellow' },
          { label: 'Not fit for a guest', score: 0, flag: 'red' },
        ],
      },
    ]),
    ...section('Milk', [
      { type: 'score', content: 'How fine is the milk foam?', score: 5, scoreWeight: 10 },
      { type: 'binary', content: 'Is the steam wand wiped after each jug?' },
    ]),
    ...section('Machine', [
      { type: 'date-time', content: 'When was the water filter changed?' },
      {
        type: 'multiple-choice',
        content: 'Which beans are in the grinder?',
        multipleChoices: ['House blend', 'Toraja', 'Gayo', 'Decaf'],
      },
    ]),
  ],
};
