import { act, screen, userEvent } from '@testing-library/react-native';
import { getDefaultStore } from 'jotai';

import { CustomDateSheet, type DateOption, useDateOptionsController } from './date-filter';
import { selectedCustomDateAtom } from './date-options';
import { renderInKit } from './testing';

function optionsOn(day: string) {
  jest.useFakeTimers({ now: new Date(`${day}T14:05`) });
  let options: DateOption[] = [];
  const Reader = () => {
    options = useDateOptionsController().options;
    return null;
  };
  renderInKit(<Reader />);
  return Object.fromEntries(options.map(({ key, startDate, endDate }) => [key, `${startDate} ${endDate}`]));
}

test('the ready ranges end today or with a full week or year', () => {
  expect(optionsOn('2026-12-17')).toEqual({
    thisWeek: '2026-12-13 2026-12-17',
    lastWeek: '2026-12-06 2026-12-12',
    last7Days: '2026-12-10 2026-12-17',
    last30Days: '2026-11-17 2026-12-17',
    last90Days: '2026-09-18 2026-12-17',
    last6Months: '2026-06-17 2026-12-17',
    last12Months: '2025-12-17 2026-12-17',
    lastYears: '2025-01-01 2025-12-31',
    monthToDate: '2026-12-01 2026-12-17',
    customDate: ' ',
  });
  expect(optionsOn('2026-08-31')).toMatchObject({ last6Months: '2026-02-28 2026-08-31' });
});

test.each([
  ['one day', [10], '2026-12-10', null],
  ['the same day twice', [10, 10], '2026-12-10', '2026-12-10'],
  ['a later day', [10, 15], '2026-12-10', '2026-12-15'],
  ['an earlier day', [10, 5], '2026-12-05', null],
  ['a third day', [10, 15, 20], '2026-12-20', null],
])('a range of %s', async (_name, days, startDate, endDate) => {
  jest.useFakeTimers({ now: new Date('2026-12-17T14:05') });
  getDefaultStore().set(selectedCustomDateAtom, { startDate: null, endDate: null });
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const onSave = jest.fn();
  renderInKit(<CustomDateSheet open onOpenChange={() => undefined} onSave={onSave} />);
  await act(async () => jest.advanceTimersByTime(200));
  for (const day of days) {
    await user.press(screen.getByRole('button', { name: `${day} December 2026` }));
  }
  await user.press(screen.getByRole('button', { name: 'Save' }));
  expect(onSave).toHaveBeenCalledWith({ startDate, endDate });
});

test('the calendar opens with the range in force', async () => {
  jest.useFakeTimers({ now: new Date('2026-12-17T14:05') });
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const onSave = jest.fn();
  const value = { startDate: '2026-10-02', endDate: '2026-10-05' };
  renderInKit(<CustomDateSheet open onOpenChange={() => undefined} onSave={onSave} value={value} />);
  await act(async () => jest.advanceTimersByTime(200));
  expect(screen.getByRole('button', { name: '2 October 2026' })).toBeOnTheScreen();
  await user.press(screen.getByRole('button', { name: 'Save' }));
  expect(onSave).toHaveBeenCalledWith(value);
});
