/*
 * Tests both selectors by pressing and typing as a person would, and by looking at ticks and at
 * what the callbacks receive. Most of it runs through a small owner that holds the open state and
 * lets each test replace its props. Time is faked, so a test has to move the clock itself, and the
 * list gets made-up sizes so that it draws its rows.
 */
import { act, screen, userEvent } from '@testing-library/react-native';
import { type ComponentProps, useState } from 'react';

import { Button } from './button';
import { MultiSelector } from './multi-selector';
import { SingleSelector } from './single-selector';
import { renderInKit } from './testing';

// Nothing has a size in Jest, and the list draws only what it has room for.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  // Four rows of 70 take 280 of the 700, so all the rows in these tests have room.
  const size = { x: 0, y: 0, width: 390, height: 700 };
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: () => size,
    measureFirstChildLayout: () => size,
    measureItemLayout: () => ({ ...size, height: 70 }),
  };
});

beforeEach(() => jest.useFakeTimers());

/**
 * The library pauses between the events of a press. On a faked clock such a pause ends only if the
 * library may advance it.
 */
const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
/**
 * Inside act, so that state changes set off by the timers are drawn before the next check.
 */
const wait = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds));
const press = (name: string, role = 'button') => user.press(screen.getByRole(role, { name }));
/**
 * False for a row that is unticked, but also for one that isn't drawn at all.
 */
const isTicked = (name: string) => screen.queryByRole('checkbox', { name, checked: true }) !== null;

/**
 * Ids are numbers and strings on purpose, and one row is a heading, which must never be among the
 * saved ids.
 */
const data = [
  { id: 'north', title: 'North', isSectionTitle: true },
  { id: 12, title: 'Riverside Depot' },
  { id: 3, title: 'Old Town Pharmacy', description: 'Beside the depot' },
  { id: 'kiosk', title: 'Airport Kiosk' },
];

type Props = Partial<ComponentProps<typeof MultiSelector<(typeof data)[number]>>>;

/** An owner that makes its values anew whenever it is drawn. */
function Filter(props: Props) {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <>
      <Button onPress={() => setIsOpen(true)}>Open</Button>
      <MultiSelector
        data={data.map((row) => ({ ...row }))}
        isSheetOpen={isOpen}
        onSheetOpenChange={setIsOpen}
        onSave={() => undefined}
        {...props}
      />
    </>
  );
}

test('the button for all rows ticks what the search has found, and saving reports every tick', async () => {
  const onSave = jest.fn();
  renderInKit(<Filter onSave={onSave} />);
  await wait(200);
  await press('Airport Kiosk', 'checkbox');

  // Matches one row by its title and another by its description, whatever the case of the letters.
  await user.type(screen.getByLabelText('Search'), 'DEPOT');
  expect(screen.queryByText('Airport Kiosk')).toBeNull();
  await press('Select All');
  await press('Save');
  // The kiosk was ticked before the search hid it, and is still saved. Ids come out as strings, in
  // the order of an object's keys: whole numbers ascending, then the rest, so 3 stands before 12.
  expect(onSave).toHaveBeenCalledWith(['3', '12', 'kiosk']);
  expect(screen.queryByRole('checkbox')).toBeNull();
});

test('ticks that are not saved stay until the owner has another choice', async () => {
  const { rerender } = renderInKit(<Filter initialSelectedId={['kiosk']} />);
  await wait(200);
  await press('Riverside Depot', 'checkbox');
  await press('Close');
  // An equal choice in a new array must not count as another choice, or the unsaved tick would be
  // lost.
  rerender(<Filter initialSelectedId={['kiosk']} />);
  await press('Open');
  await wait(200);
  expect([isTicked('Riverside Depot'), isTicked('Airport Kiosk')]).toEqual([true, true]);

  // A different choice replaces all ticks, saved or not. A single id is accepted as well as an
  // array.
  rerender(<Filter initialSelectedId={12} />);
  expect([isTicked('Riverside Depot'), isTicked('Airport Kiosk')]).toEqual([true, false]);
});

test('clearing unticks all and leaves the sheet open; a selector that forgets clears itself when it is closed', async () => {
  const onClear = jest.fn();
  renderInKit(<Filter initialSelectedId={['kiosk', 12]} onClear={onClear} shouldClearWhenClosed />);
  await wait(200);
  await press('Clear');
  expect([isTicked('Riverside Depot'), isTicked('Airport Kiosk')]).toEqual([false, false]);
  expect(onClear).toHaveBeenCalledTimes(1);

  await press('Riverside Depot', 'checkbox');
  await press('Close');
  // The first call came from the button, the second from closing.
  expect(onClear).toHaveBeenCalledTimes(2);
  await press('Open');
  await wait(200);
  expect(isTicked('Riverside Depot')).toBe(false);
});

test('a single selector hands over the whole row, then closes; a disabled row does nothing', async () => {
  // Both callbacks write to one list, so the order of the calls is checked too. The disabled row
  // must leave no entry.
  const calls: unknown[] = [];
  const rows = [
    { id: 1, title: 'Riverside Depot', disabled: true },
    { id: 2, title: 'Airport Kiosk', timeZone: 'Asia/Jakarta' },
  ];
  renderInKit(
    <SingleSelector
      data={rows}
      isSheetOpen
      onSelectItem={(row) => calls.push(row)}
      setIsSheetOpen={(isOpen) => calls.push(isOpen)}
    />,
  );
  await wait(200);
  await press('Riverside Depot');
  await press('Airport Kiosk');
  expect(calls).toEqual([rows[1], false]);
});
