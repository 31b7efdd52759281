/*
 * Presses one counter in each case and reads the shared atom afterwards to see whether the press
 * asked for the question list.
 */
import { screen, userEvent } from '@testing-library/react-native';
import { getDefaultStore } from 'jotai';
import { type ComponentProps } from 'react';

import { FlagSummary, isQuestionListOpenAtom } from './flag-summary';
import { renderInKit } from './testing';

/**
 * Red has an empty list, which disables its counter. Yellow can open with its count at 0, because
 * the list decides, not the count.
 */
const some = { greenFlagQuestions: [1], yellowFlagQuestions: [1], redFlagQuestions: [] };

test.each<[string, ComponentProps<typeof FlagSummary>, string, boolean]>([
  ['a colour with questions', { questionList: some }, 'Yellow Flag: 0', true],
  ['a colour without questions', { questionList: some, totalRedFlag: 2 }, 'Red Flag: 2', false],
  ['counts alone, as in a team audit', { totalYellowFlag: 5 }, 'Yellow Flag: 5', false],
  ['a report that waits for upload', { questionList: some, isPendingUpload: true }, 'Yellow Flag: 0', false],
  [
    'one that was checked in again',
    { questionList: some, isPendingUpload: true, isModified: true },
    'Yellow Flag: 0',
    true,
  ],
])('%s', async (_case, props, counter, opens) => {
  // The default store outlives a test, so each case starts from a closed list. Green differs from
  // the yellow that an opening press writes, so a changed colour shows.
  getDefaultStore().set(isQuestionListOpenAtom, { isOpen: false, flagColor: 'green' });
  renderInKit(<FlagSummary {...props} />);
  await userEvent.press(screen.getByRole('button', { name: counter }));
  const list = getDefaultStore().get(isQuestionListOpenAtom);
  expect(list).toEqual(opens ? { isOpen: true, flagColor: 'yellow' } : { isOpen: false, flagColor: 'green' });
});
