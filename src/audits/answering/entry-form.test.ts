import { type Report } from '@/domain/report';

import { EntryForm, fieldKey } from './entry-form';

const report = {
  site: 'A1',
  questions: [{ type: 'binary', answer: '' }, { type: 'open' }],
} as unknown as Report;

test('a change reaches who follows the value, what holds it and what it holds, and nothing else', () => {
  const form = new EntryForm(report);
  const told: string[] = [];
  const paths = [[], ['questions'], ['questions', 0], ['questions', 0, 'answer'], ['questions', 1], ['site']];
  paths.forEach((path) => form.follow(path, () => told.push(fieldKey(path))));

  form.setValue(['questions', 0, 'answer'], 'green-flag');
  expect(told).toEqual(['', 'questions', 'questions[0]', 'questions[0].answer']);
  expect(form.getValues().questions[1]).toBe(report.questions[1]);
  expect(report.questions[0]!.answer).toBe('');

  told.length = 0;
  form.setValue(['questions', 0, 'answer'], 'green-flag');
  expect(told).toEqual([]);
});

test('an answer with points and brackets leads to its follow-up questions', () => {
  const form = new EntryForm(report);
  const followUp = ['questions', 1, 'conditionalQuestion', 'conditions', 'No. 2 [left]', 0, 'answer'];
  form.setValue(followUp, 'yes');
  expect(form.getValue(followUp)).toBe('yes');
  expect(fieldKey(followUp)).toBe('questions[1].conditionalQuestion.conditions["No. 2 [left]"][0].answer');
  expect(form.getValue(['questions', 1, 'constructor'])).toBeUndefined();
});
