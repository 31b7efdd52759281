/*
 * Holds the questions for opening a store as plain data, from the entrance to the team; `section`
 * completes each with its category and defaults.
 */
import { section } from './section';

/**
 * Neighbouring ranges of the cooler share their ends: 5 °C lies in green and yellow, 8 °C in
 * yellow and red, so the order decides wherever the first match is taken. In the checklist of the
 * till, the entry with `hasRedFlag` is the one that reports a problem; the others name what should
 * be there.
 */
export const openingCheck = {
  questionnaireIndexID: 'opening-check',
  title: 'Store Opening Check',
  questions: [
    ...section('Entrance', [
      { type: 'binary', content: 'Is the entrance clean and free of obstacles?' },
      {
        type: 'binary-with-red-flag',
        content: 'Are all lights and signs at the front working?',
        flagLabel: { green: 'All working', yellow: 'One is out', red: 'Several are out' },
      },
    ]),
    ...section('Cooling', [
      {
        type: 'range-flag',
        content: 'Temperature of the drinks cooler in °C',
        minRange: -10,
        maxRange: 40,
        rangeOptions: [
          { rangeFrom: 1, rangeTo: 5, flag: 'green' },
          { rangeFrom: 5, rangeTo: 8, flag: 'yellow' },
          { rangeFrom: 8, rangeTo: 40, flag: 'red' },
        ],
      },
    ]),
    ...section('Till', [
      { type: 'number', content: 'Cash in the till at opening', uomOptions: ['IDR', 'IDR thousand'] },
      {
        type: 'checklist',
        content: 'What is ready at the till?',
        checklistsV2: [
          { label: 'Receipt paper' },
          { label: 'Carrier bags' },
          { label: 'Card reader' },
          { label: 'Something is broken', hasRedFlag: true },
        ],
      },
    ]),
    ...section('Team', [
      { type: 'number', content: 'How many colleagues are on the early shift?' },
      { type: 'open', content: 'Anything that the late shift should know?', answerRequired: false },
    ]),
  ],
};
