/*
 * Compares `getJSONText` with `JSON.stringify` itself, on awkward values and again after a change.
 */
import { getJSONText } from './json-text';

test('a record is written as JSON writes it, also after a change of one question', () => {
  const questions = [
    { type: 'open', comment: 'Ana’s "note"\n', answer: undefined },
    { photos: ['a.jpg'] },
    null,
    undefined,
  ];
  const report = { questions, nothing: undefined, none: null, 'a "name"': [1, [2]], at: new Date(0), empty: [] };
  expect(getJSONText(report)).toBe(JSON.stringify(report));
  // Only the first question is a new object; the others are the same ones as before, whose texts
  // may be reused.
  const changed = { ...report, questions: [{ ...questions[0], comment: 'b' }, ...questions.slice(1)] };
  expect(getJSONText(changed)).toBe(JSON.stringify(changed));
});
