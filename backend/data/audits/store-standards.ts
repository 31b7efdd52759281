import { section } from './section';

/** Has a question of every type, follow-up questions, recommendations and attachments. */
export const storeStandards = {
  questionnaireIndexID: 'store-standards',
  title: 'Store Standards Audit',
  categoryAttributes: [
    {
      categoryID: 'shop-floor',
      attributes: [
        { key: 'Standard', value: 'Shelves are full, faced and priced by 09:00' },
        { key: 'Owner', value: 'Store manager' },
      ],
    },
  ],
  questions: [
    ...section('Shop Floor', [
      {
        type: 'binary',
        content: 'Are the aisles clear and wide enough for a pushchair?',
        reference: 'https://example.com/store-standards',
        conditionalQuestion: {
          conditions: {
            'red-flag': [
              { type: 'open', content: 'Which aisle is blocked, and by what?' },
              { type: 'binary', content: 'Could it be cleared during the visit?' },
            ],
          },
        },
      },
      {
        type: 'binary-with-red-flag',
        content: 'Do the shelf labels show the current prices?',
        flagLabel: { green: 'All of them', yellow: 'A few are old', red: 'Many are old or missing' },
        potentialRemedies: ['Print the missing labels today', 'Check all labels after each price change'],
      },
      {
        type: 'score',
        content: 'How tidy is the shop floor?',
        score: 5,
        scoreWeight: 10,
        bottomScoreLabel: 'Untidy',
        topScoreLabel: 'Spotless',
      },
      {
        type: 'score',
        content: 'Compared with the last visit, how has the display changed?',
        score: 2,
        scoreWeight: 5,
        negativeScoreToggle: true,
        answerRequired: false,
      },
      { type: 'open', content: 'Describe the promotion display near the entrance.', photoMinimum: 1 },
    ]),
    ...section('Stock', [
      {
        type: 'multiple-choice',
        content: 'Which shelf has the most gaps?',
        multipleChoices: ['Drinks', 'Snacks', 'Fresh food', 'Household', 'None'],
      },
      { type: 'number', content: 'How many articles are out of stock?' },
      { type: 'number', content: 'How much milk is left?', uomOptions: ['litres', 'crates'], answerRequired: false },
      { type: 'inventory', content: 'Count the water bottles on the shelf and in the store room.' },
      { type: 'inventory-v2', content: 'Count the instant noodles on the shelf and in the store room.' },
    ]),
    ...section('Food Safety', [
      {
        type: 'range-flag',
        content: 'Temperature of the fresh food cabinet in °C',
        minRange: -30,
        maxRange: 60,
        rangeOptions: [
          { rangeFrom: 0, rangeTo: 4, flag: 'green' },
          { rangeFrom: 4, rangeTo: 7, flag: 'yellow' },
          { rangeFrom: 7, rangeTo: 60, flag: 'red' },
        ],
        potentialRemedies: ['Move the food to another cabinet', 'Call the cooling service'],
      },
      { type: 'date-time', content: 'When was the cabinet cleaned last?' },
      {
        type: 'checklist',
        content: 'What did you find in the fresh food cabinet?',
        checklistsV2: [
          { label: 'Dates are visible' },
          { label: 'Older food stands in front' },
          { label: 'Expired food', hasRedFlag: true },
          { label: 'Damaged packaging', hasRedFlag: true },
        ],
      },
    ]),
    ...section('Service', [
      {
        type: 'multiple-choice-score',
        content: 'How long did you wait at the till?',
        multipleChoiceScore: [
          { label: 'Less than 2 minutes', score: 10, flag: 'green' },
          { label: '2 to 5 minutes', score: 5, flag: 'yellow' },
          { label: 'More than 5 minutes', score: 0, flag: 'red' },
        ],
      },
      { type: 'weighted-score', content: 'How did the colleagues greet you?' },
      { type: 'competitor', content: 'What do the shops next door offer this week?', answerRequired: false },
    ]),
  ],
};
