/*
 * Draws single questions over a real `EntryForm` and checks what presses and typed texts leave in
 * it. `open` sets up the form and gives `entered`, which tells what was added to the question.
 * Time is faked, so the wait before an automatic priority passes when a test says so. The
 * organization's settings are mocked, and automatic priorities are off unless a test turns them
 * on.
 */
import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';

import { type FieldPath, EntryForm } from '@/audits/answering/entry-form';
import { EntryFormProvider } from '@/audits/answering/use-entry-form';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';
import { isReviewAllowed } from '@/features/questionnaire/review/listed-questions';
import { useOrganizationPrioritiesQuery } from '@/services/issue-settings/organization-priorities';
import { color } from '@/ui';
import { renderInKit } from '@/ui/testing';

import { QuestionnaireQuestion } from './questionnaire-question';

jest.mock('@/services/issue-settings/organization-priorities');
// Attachments draw nothing here. The reminder about missing files is looked for without them.
jest.mock('@/features/questionnaire/attachments/questionnaire-attachments', () => ({
  QuestionnaireAttachments: () => null,
}));
// The factory loads its modules itself, because Jest moves `jest.mock` above the imports. Just
// `currentLL` is replaced, with English words, by which the tests find their buttons.
jest.mock('@/i18n/i18n-context', () => {
  const { createAccessor } = jest.requireActual('@/i18n/accessor');
  const { default: english } = jest.requireActual('@/i18n/en');
  return { ...jest.requireActual('@/i18n/i18n-context'), currentLL: () => createAccessor(english) };
});

/**
 * `question` is always the first one of the report, while `path` may lead to one nested in it.
 * `entered` reads the question at `path` but leaves out the field names that the first one has. A
 * field given at the start is therefore not listed, even if its value has changed.
 */
function open(question: Question, path: FieldPath = ['questions', 0]) {
  const form = new EntryForm<CachedReport>({ questions: [question] } as Report);
  renderInKit(
    <EntryFormProvider value={form}>
      <QuestionnaireQuestion path={path} questionNumber={1} filePath="" />
    </EntryFormProvider>,
  );
  return {
    form,
    /** The question, without what it had before. */
    entered: () =>
      Object.fromEntries(
        Object.entries(form.getValue<Question>(path)!).filter(
          ([field, value]) => value !== undefined && !(field in question),
        ),
      ),
  };
}

/**
 * Inside `act`, so that what the timers change is drawn before the test goes on.
 */
const wait = (ms: number) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
/**
 * `userEvent` waits on timers during a press. With a faked clock it has to move that clock itself,
 * or the press would never end.
 */
const press = async (name: string | RegExp, role = 'button') => {
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync }).press(screen.getByRole(role, { name }));
};
/**
 * Replaces the whole text in one change, and neither focuses nor leaves the field.
 */
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const settings = (useAutoDueDate: boolean) =>
  jest.mocked(useOrganizationPrioritiesQuery).mockReturnValue({ data: { useAutoDueDate } } as never);

beforeEach(() => {
  jest.useFakeTimers();
  // With this off, a flag brings no priority, and the expected results below need to name just
  // what the press itself enters.
  settings(false);
});

const choices: Question = { type: 'multiple-choice', multipleChoices: ['Tea', 'Milk'] };
const scored: Question = { type: 'multiple-choice-score', multipleChoiceScore: [{ label: 'Late', flag: 'yellow' }] };
const checks: Question = { type: 'checklist', checklistsV2: [{ label: 'Dry' }, { label: 'Clean' }] };
const cleared = { answer: '' };

// Each row has a question, the buttons pressed in turn, and exactly what that adds. The rows that
// begin with a flag also prove that `flag` goes together with its answer: were "yellow-flag" left
// behind, `entered` would list it.
test.each<[string, Question, (string | RegExp)[], Partial<Question>]>([
  ['two flags', { type: 'binary' }, [/Red Flag/], { answer: 'red-flag' }],
  [
    'three flags',
    { type: 'binary-with-red-flag', flagLabel: { yellow: 'Nearly' } },
    ['Nearly'],
    { answer: 'yellow-flag' },
  ],
  ['choices', choices, [/Milk/], { answer: 'Milk' }],
  ['choices with a flag', scored, ['Late'], { answer: 'Late', flag: 'yellow-flag' }],
  ['a flag, then not applicable', scored, ['Late', 'N/A'], { answer: 'not-applicable' }],
  ['a flag, then nothing', scored, ['Late', 'N/A', 'N/A'], cleared],
  ['a number with a unit', { type: 'number', uomOptions: ['kg'] }, ['N/A'], { answer: 'not-applicable', uom: '' }],
  ['a text', { type: 'open' }, ['N/A'], { answer: 'not-applicable', comment: 'not-applicable' }],
  ['a text, then nothing', { type: 'open' }, ['N/A', 'N/A'], { answer: '', comment: '' }],
])('%s', async (_, question, presses, expected) => {
  const { entered } = open(question);
  for (const name of presses) await press(name);
  expect(entered()).toEqual(expected);
});

// The second press brings back the comment and also the "open-ended" that belongs to it. Without a
// text before, as in the table above, both end up empty.
test('a text comes back when "N/A" was a slip of the finger', async () => {
  const { entered } = open({ type: 'open', content: 'What else?' });
  type('What else?', 'Two windows are cracked');
  await press('N/A');
  await press('N/A');
  expect(entered()).toEqual({ answer: 'open-ended', comment: 'Two windows are cracked' });
});

test('a check list holds its labels in the order in which they were chosen, or that it is not applicable', async () => {
  const { entered } = open(checks);
  await press('N/A');
  expect(entered()).toEqual({ answer: 'not-applicable', answers: ['not-applicable'] });
  // The first label takes the place of "not-applicable" in the list instead of joining it.
  await press('Clean', 'checkbox');
  await press('Dry', 'checkbox');
  expect(entered()).toEqual({ answer: 'Clean, Dry', answers: ['Clean', 'Dry'] });
  await press('Clean', 'checkbox');
  await press('Dry', 'checkbox');
  expect(entered()).toEqual({ answer: '', answers: [] });
});

test('a required question offers no "N/A"', () => {
  open({ ...choices, answerRequired: true });
  expect(screen.queryByText('N/A')).toBeNull();
});

// With no choices there is nothing else to press, so "N/A" is offered here although the question
// is required, and the review has to accept it as an answer.
test.each(['multiple-choice', 'multiple-choice-score', 'checklist'] as const)(
  'a required %s whose choices are missing can be left as not applicable',
  async (type) => {
    const { form } = open({ type, answerRequired: true });
    await press('N/A');
    expect(isReviewAllowed(form.getValues().questions)).toBe(true);
  },
);

test('a number field keeps the text as it is typed, until the answer is changed elsewhere', () => {
  const { form, entered } = open({ type: 'number', content: 'Litres' });
  const field = () => screen.getByLabelText('Litres');
  // Kept to be compared later: a new `key` would mount another field, and the person would lose
  // the cursor while typing.
  const whileTyping = field();
  type('Litres', '1.0');
  expect(entered()).toEqual({ answer: 1 });
  // This one is wrong as it stands, which draws the field.
  type('Litres', '1.');
  // Typed after "1.0", which was entered as 1. Had the field been drawn from that value, the text
  // would have turned into "1" on the way to "1.05".
  type('Litres', '1.05');
  expect(entered()).toEqual({ answer: 1.05 });
  expect(field()).toBe(whileTyping);
  // The field still has the text it was mounted with, since typing doesn't touch `defaultValue`.
  expect(field().props.defaultValue).toBe('');
  // 2 isn't the 1.05 that was typed, so it counts as a change from elsewhere, and a new field
  // starts with it.
  act(() => form.setValue(['questions', 0, 'answer'], 2));
  expect(field().props.defaultValue).toBe('2');
  act(() => form.setValue(['questions', 0, 'answer'], ''));
  expect(field().props.defaultValue).toBe('');
});

test('a flag asks for a comment, in red only after its field was left, also after an answer with points and brackets', async () => {
  // The answer "No. 2 [left]" is one step of the path. Written into a single text, its point and
  // brackets could be taken for steps of their own.
  const path = ['questions', 0, 'conditionalQuestion', 'conditions', 'No. 2 [left]', 0];
  const conditions = { 'No. 2 [left]': [{ type: 'binary' } satisfies Question] };
  const { entered } = open({ type: 'multiple-choice', conditionalQuestion: { conditions } }, path);
  const request = () => screen.queryByText('Please type in a comment');
  const isRed = () => StyleSheet.flatten(request()?.props.style).color === color.indicatorred;
  await press(/Red Flag/);
  expect(isRed()).toBe(false);
  // The comment was missing before this as well. Leaving the field is what turns the request red.
  fireEvent(screen.getByLabelText('Comment'), 'blur');
  expect(isRed()).toBe(true);
  type('Comment', 'Broken');
  // Goes as soon as there is a text, without the field being left again.
  expect(request()).toBeNull();
  expect(entered()).toMatchObject({ answer: 'red-flag', comment: 'Broken' });
});

// The last text has a letter O in it and is no number, which is what brings up its example. The
// range hints come from the limits, here once with both and once with the upper one alone.
test.each<[Partial<Question>, string, string]>([
  [{ type: 'range-flag', minRange: -10, maxRange: 10 }, '12', 'From -10 to 10'],
  [{ type: 'range-flag', maxRange: 10 }, '12', '≤ 10'],
  [{ type: 'date-time' }, '1.2.2026', 'DD-MM-YYYY / DD-MM-YYYY HH:mm'],
  [{ type: 'number' }, '1O', 'Ex: 12.5'],
])('%j says what is right when "%s" was typed', (question, text, hint) => {
  open({ content: 'How much?', ...question } as Question);
  type('How much?', text);
  expect(screen.getByText(hint)).toBeOnTheScreen();
});

// Larger scales leave numbers out but keep the highest: up to 11 the 10 is missing, and up to 17
// the 16.
test.each([
  [5, [0, 1, 2, 3, 4, 5]],
  [11, [0, 2, 4, 6, 8, 11]],
  [17, [0, 2, 4, 6, 8, 10, 12, 14, 17]],
  [0, [0]],
])('the numbers under a scale to %i stand where their values are', (score, numbers) => {
  open({ type: 'score', score, scoreWeight: 0.5 });
  // The weight is 0.5 so that this pattern, which takes digits alone, finds the marks and not the
  // weight.
  const marks = screen.getAllByText(/^\d+$/, { includeHiddenElements: true });
  const places = marks.map(({ props }) => [props.children, parseFloat(StyleSheet.flatten(props.style).left)]);
  // 8 on a scale to 11 stands at about 72.7 percent. For a score of 0, `score &&` gives 0 where
  // the division would give NaN.
  expect(places).toEqual(numbers.map((number) => [number, expect.closeTo(score && (number / score) * 100)]));
});

describe('the priority', () => {
  const priority = (form: EntryForm<CachedReport>) => form.getValue(['questions', 0, 'priority']);

  test('follows the flag where issues are due by it, and a chosen one stays', async () => {
    settings(true);
    const { form } = open({ type: 'binary-with-red-flag' });
    await press('No');
    await wait(100);
    expect(priority(form)).toBe('p1');
    // Chosen by hand, "p0" outlasts the change from yellow to red. The green flag of "Yes" removes
    // it all the same, and the chooser with it.
    await press('High');
    await press(/Red Flag/);
    await wait(100);
    expect(priority(form)).toBe('p0');
    await press('Yes');
    await wait(100);
    expect(priority(form)).toBe('');
    expect(screen.queryByText('Choose Priority')).toBeNull();
  });

  test('is there although the person goes on at once', async () => {
    settings(true);
    const { form } = open({ type: 'binary' });
    // Not `press`, which moves the clock and could let the 100 ms pass. Here the priority has to
    // come from the unmounting alone.
    fireEvent.press(screen.getByRole('button', { name: /Red Flag/ }));
    screen.unmount();
    expect(priority(form)).toBe('p1');
  });

  test('stays empty elsewhere', async () => {
    const { form } = open({ type: 'binary' });
    await press(/Red Flag/);
    await wait(100);
    // Undefined and not an empty text: nothing was written at all.
    expect(priority(form)).toBeUndefined();
  });
});

test('the reminder names the files that are missing, and goes when they are there', () => {
  // One photo of two is there, and the video is missing altogether. A minimum of 0 documents asks
  // for nothing, so the reminder doesn't name them.
  const { form } = open({ type: 'open', photoMinimum: 2, photos: ['a'], videoLimit: 1, documentMinimum: 0 });
  expect(screen.getByText('Attach at least 2 photo(s), 1 video(s).')).toBeOnTheScreen();
  act(() => {
    form.setValue(['questions', 0, 'photos'], ['a', 'b']);
    form.setValue(['questions', 0, 'videos'], ['c']);
  });
  expect(screen.queryByText(/Attach at least/)).toBeNull();
});
