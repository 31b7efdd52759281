/*
 * Follows a small report through `countReportScore` and then checks the colour functions beneath
 * it one by one, mainly at boundaries and for input that has no colour.
 */
import { type OptionFlag, type Question } from '@/domain/question';

import { countReportScore } from './report-tally';
import { getCheckListFlagColor, getOpenFlagColor, getRangeFlagColor } from './tally-flags';

test('scored and flagged answers of a report', () => {
  const scale: Question = { type: 'score', score: 10 };
  const questions: Question[] = [
    { ...scale, answer: 6, negativeScoreToggle: true },
    { ...scale, answer: 0, negativeScoreToggle: true },
    { ...scale, answer: 4, scoreWeight: 20 },
    { ...scale, answer: 'not-applicable' },
    {
      type: 'multiple-choice-score',
      answer: 'Gone',
      multipleChoiceScore: [{ label: 'Good', score: 10, flag: 'green' }],
    },
    { type: 'binary', answer: 'red-flag' },
    { type: 'number', answer: 3 },
  ];
  // The points are 6 of 10, 0 of 10, 8 of 20 (4 of 10 at weight 20) and 0 of 10 for the unknown
  // option "Gone", so 14 of 50. The scales have the ratios 0.8 (green), 0.5 (yellow) and 0.4
  // (red); the binary answer adds the second red. `closeTo` absorbs the rounding error of 0.28 *
  // 100.
  expect(countReportScore({ questions }, true)).toEqual({
    score: { raw: 14, total: 50, weighted: expect.closeTo(28) },
    flag: { red: 2, yellow: 1, green: 1 },
    scoreFlag: { red: 1, yellow: 1, green: 1 },
  });
  // Only the binary and the number question remain, and neither is scored.
  expect(countReportScore({ questions: questions.slice(5) }).score.weighted).toBe(-1);
});

const range = (...bounds: [number, number, OptionFlag?][]) =>
  bounds.map(([rangeFrom, rangeTo, flag]) => ({ rangeFrom, rangeTo, flag }));

// In the first two rows 50 lies in both ranges, and the result must not depend on which one is
// listed first.
test.each<[string, Question['answer'], Question['rangeOptions'], string]>([
  ['a shared boundary belongs to the upper range', 50, range([0, 50, 'red'], [50, 100, 'green']), 'green-flag'],
  ['also when that comes first', 50, range([50, 100, 'green'], [0, 50, 'red']), 'green-flag'],
  ['outside of green', 101, range([0, 50, 'green']), 'red-flag'],
  ['three ranges give the colour of outside', 5, range([0, 9, 'red'], [9, 20, 'red'], [20, 30, 'red']), 'green-flag'],
  ['a number as text', '5', range([0, 9, 'red']), 'not-applicable'],
  ['no ranges', 5, [], 'Error'],
  ['a range without a flag', 5, range([0, 9]), 'Error'],
])('ranges: %s', (_, answer, rangeOptions, color) => {
  expect(getRangeFlagColor({ type: 'range-flag', answer, rangeOptions })).toBe(color);
});

test('checklists and open questions differ from what the auditor sees', () => {
  const checklist: Question = { type: 'checklist', checklistsV2: [{ label: 'Pests', hasRedFlag: true }] };
  const answered = [['Pests'], [], ['not-applicable'], undefined].map((answers) => ({ ...checklist, answers }));
  // An empty list of answers is a checklist with nothing ticked and so green, while an absent list
  // is not valid.
  expect(answered.map(getCheckListFlagColor)).toEqual(['red-flag', 'green-flag', 'not-valid', 'not-valid']);

  const open: Question = { type: 'open', isTriggerIssue: true, issueFlag: 'yellow' };
  // Without a comment the open question raises no flag, even though its trigger is on.
  expect([open, { ...open, comment: 'Late' }].map(getOpenFlagColor)).toEqual(['', 'yellow-flag']);
});
