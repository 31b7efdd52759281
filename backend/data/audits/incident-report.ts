import { section } from './section';

/** Nobody plans it: it is started when something has happened. */
export const incidentReport = {
  questionnaireIndexID: 'incident-report',
  title: 'Incident Report',
  questions: section('Incident', [
    { type: 'date-time', content: 'When did it happen?' },
    {
      type: 'multiple-choice',
      content: 'What kind of incident was it?',
      multipleChoices: ['Accident', 'Theft', 'Damage', 'Complaint', 'Something else'],
    },
    { type: 'open', content: 'What happened?', photoLimit: 10 },
    { type: 'open', content: 'Film the place, if that helps.', videoLimit: 1, answerRequired: false },
    {
      type: 'binary',
      content: 'Is everybody well?',
      conditionalQuestion: {
        conditions: { 'red-flag': [{ type: 'open', content: 'Who is hurt, and who is helping?' }] },
      },
    },
  ]),
};
