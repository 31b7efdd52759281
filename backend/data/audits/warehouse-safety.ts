import { section } from './section';

/** A team shares it: each category is a section. */
export const warehouseSafety = {
  questionnaireIndexID: 'warehouse-safety',
  title: 'Warehouse Safety Walk',
  questions: [
    ...section('Racking', [
      { type: 'binary', content: 'Are all load signs readable?' },
      { type: 'binary-with-red-flag', content: 'Are the uprights free of dents?', photoLimit: 10 },
      { type: 'number', content: 'How many pallets stand outside a marked place?' },
    ]),
    ...section('Suggestions', [{ type: 'open', content: 'What would make this place safer?', answerRequired: false }]),
    ...section('Vehicles', [
      {
        type: 'checklist',
        content: 'What was checked on the forklifts?',
        checklistsV2: [
          { label: 'Brakes' },
          { label: 'Horn' },
          { label: 'Forks' },
          { label: 'Leaks', hasRedFlag: true },
        ],
      },
      { type: 'binary', content: 'Do all drivers carry their licence?' },
    ]),
    ...section('Fire Safety', [
      { type: 'binary', content: 'Are the emergency exits free on both sides?' },
      { type: 'date-time', content: 'When were the extinguishers inspected?' },
      { type: 'score', content: 'How well do colleagues know the assembly point?', score: 5 },
    ]),
  ],
};
