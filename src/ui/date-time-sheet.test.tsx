/*
 * Opens the sheet inside a small stateful parent, works it through its accessible buttons and
 * compares the recorded `onSave` calls with exact UTC instants. Zone and clock are both pinned, to
 * New York on 5 March 2026 at 10:30 local time, so each expected string can be worked out by hand.
 * A test starts with `open`, which clears the shared mock before it renders.
 */
import { runInThisContext } from 'node:vm';

import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { type ComponentProps, useState } from 'react';

import { CustomDateTimeSheet, DefaultTimeType } from './date-time-sheet';
import { renderInKit } from './testing';

/** Jest hides the real process from tests, and only its variable moves the clock of `Date`. */
const setTimeZone = (zone: string) => runInThisContext('(zone) => { process.env.TZ = zone; }')(zone);
/**
 * Read while the module loads, before `beforeAll` changes the zone, so that `afterAll` can put it
 * back.
 */
const machineTimeZone = Intl.DateTimeFormat().resolvedOptions().timeZone;

// Clocks went forward in New York at 02:00 on 8 March 2026.
beforeAll(() => setTimeZone('America/New_York'));
afterAll(() => setTimeZone(machineTimeZone));
beforeEach(() => jest.useFakeTimers({ now: new Date('2026-03-05T15:30:00Z') }));

const onSave = jest.fn();
/**
 * User events wait on timers between steps; under fake timers they would hang unless they move the
 * clock themselves.
 */
const press = (name: string) =>
  userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button', { name }));

function Field(props: Partial<ComponentProps<typeof CustomDateTimeSheet>>) {
  const [isOpen, setIsOpen] = useState(true);
  return <CustomDateTimeSheet value="" open={isOpen} onOpenChange={setIsOpen} onSave={onSave} {...props} />;
}

async function open(props: ComponentProps<typeof Field>) {
  onSave.mockClear();
  renderInKit(<Field {...props} />);
  // Lets the sheet's transition of 200 ms run out before anything is pressed.
  await act(async () => jest.advanceTimersByTime(200));
}

// Midnight on 8 March is still UTC-5, so 00:00 is 05:00Z. After the change it is UTC-4: 14:05 is
// 18:05Z, and 23:59 is 03:59Z on the next day.
test.each([
  ['the time of the value', { value: '2026-03-05T14:05' }, '2026-03-08T18:05:00.000Z'],
  ['the present time', { value: 'N/A' }, '2026-03-08T14:30:00.000Z'],
  ['the start of the day', { defaultTimeType: DefaultTimeType.START }, '2026-03-08T05:00:00.000Z'],
  ['the end of the day', { defaultTimeType: DefaultTimeType.END }, '2026-03-09T03:59:00.000Z'],
])('a day on which clocks change keeps %s', async (_time, props, expected) => {
  await open(props);
  await press('8 March 2026');
  await press('Save');
  expect(onSave.mock.calls).toEqual([[expected, true]]);
});

test('nothing can be saved before a day is chosen', async () => {
  await open({});
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  expect(screen.getByRole('button', { name: 'Choose Time' })).toBeDisabled();
});

test('the wheels start at the held time, and what they show is saved', async () => {
  await open({ value: '2026-03-05T14:05:30' });
  await press('Choose Time');
  const [hours, minutes] = screen.getAllByRole('slider');
  expect([hours, minutes]).toMatchObject([{ props: { 'aria-valuenow': 14 } }, { props: { 'aria-valuenow': 5 } }]);
  // One step turns 14 into 15, and 15:05 at UTC-5 is 20:05Z. The 30 seconds of the value are gone,
  // because the sheet holds only hours and minutes.
  fireEvent(hours!, 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await press('Save');
  expect(onSave.mock.calls).toEqual([['2026-03-05T20:05:00.000Z', false]]);
});
