import {
  answerPage,
  findFault,
  getResponseDetails,
  listPages,
  type NpsAnswer,
  type NpsAnswers,
  type NpsQuestion,
} from './nps';

const open = (content: string): NpsQuestion => ({ type: 'open', content });
const questions: NpsQuestion[] = [
  {
    type: 'score',
    content: 'How likely?',
    isConditional: true,
    conditionalQuestion: {
      conditions: {
        '0-6': [{ type: 'checklist', content: 'What was hard?', checklists: ['Lists'] }, open('And why?')],
        '7-8': [open('What is missing?')],
        '7': [open('Why just seven?')],
      },
    },
  },
  { type: 'checklist', content: 'Without options' },
  open('Anything else?'),
];

const contents = (answers: NpsAnswers) => listPages(questions, answers).map(({ question }) => question.content);
const answer = (answers: NpsAnswers, place: number, given: NpsAnswer) =>
  answerPage(answers, listPages(questions, answers)[place]!, given);
const score = (value: number): NpsAnswer => ({ type: 'score', score: value });
const text = (value: string): NpsAnswer => ({ type: 'open', text: value });

test.each([
  [undefined, []],
  [0, ['What was hard?', 'And why?']],
  [6, ['What was hard?', 'And why?']],
  [7, ['Why just seven?']],
  [8, ['What is missing?']],
  [9, []],
])('after the score %p come the follow-ups %j', (value, followUps) => {
  const answers = value === undefined ? {} : answer({}, 0, score(value));
  expect(contents(answers)).toEqual(['How likely?', ...followUps, 'Anything else?']);
});

test('another score empties its follow-ups, the same one and other answers keep them', () => {
  let answers = answer({}, 0, score(3));
  answers = answer(answers, 2, text('Slow'));
  answers = answer(answers, 3, text('No'));
  const followUp = listPages(questions, answers)[2]!;
  expect(answer(answers, 0, score(3))[followUp.id]).toEqual(text('Slow'));
  const changed = answer(answers, 0, score(4));
  expect(changed[followUp.id]).toBeUndefined();
  expect(Object.values(changed)).toContainEqual(text('No'));
});

test.each<[NpsQuestion['type'], NpsAnswer | undefined, string | undefined]>([
  ['score', undefined, 'chooseOne'],
  ['score', score(0), undefined],
  ['open', undefined, 'noEmpty'],
  ['open', text(''), 'noEmpty'],
  ['open', text(' '), undefined],
  ['open', text('a'.repeat(500)), undefined],
  ['open', text('a'.repeat(501)), 'maxCharacterExceeded'],
  ['checklist', { type: 'checklist', options: [], otherText: '' }, 'chooseOne'],
  ['checklist', { type: 'checklist', options: ['other'], otherText: ' ' }, 'noEmpty'],
  ['checklist', { type: 'checklist', options: ['Lists'], otherText: '' }, undefined],
])('whether a page can be left: %s, case %#', (type, given, fault) => {
  const page = { id: 'page', questionID: '', question: { type, content: '' }, isFollowUp: false };
  expect(findFault(page, { page: given })).toBe(fault);
});

test('the back end gets each answer under the id of its question', () => {
  let answers = answer({}, 0, score(0));
  answers = answer(answers, 1, { type: 'checklist', options: ['Lists', 'other'], otherText: 'The cold' });
  answers = answer(answers, 2, text('Slow'));
  answers = answer(answers, 3, text('No'));
  expect(getResponseDetails(questions, answers)).toEqual([
    { questionId: '0_1', questionText: 'How likely?', answer: ['0'] },
    { questionId: '2_1', questionText: 'Anything else?', answer: ['No'] },
    { questionId: '0_1_0-6', questionText: 'What was hard?', answer: ['Lists', 'The cold'] },
    { questionId: '0_1_0-6', questionText: 'And why?', answer: ['Slow'] },
  ]);
});
