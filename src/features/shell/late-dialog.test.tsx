/*
 * Checks the three ways a late load can end: it arrives, it fails, or it never settles.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { LateDialog } from './late-dialog';

const Greeting = ({ name }: { name: string }) => <Text>Hello {name}</Text>;

test.each<[string, () => Promise<{ default: typeof Greeting }>, boolean]>([
  ['arrive', async () => ({ default: Greeting }), true],
  ["can't be had", async () => Promise.reject(new Error('Loading the chunk failed')), false],
  ['never come', () => new Promise(() => undefined), false],
])('a dialog whose scripts %s', async (_, load, isShown) => {
  jest.useFakeTimers();
  const goOn = jest.fn();
  render(<LateDialog load={load} props={{ name: 'Ana' }} onFailure={goOn} />);
  // Exactly the patience of the dialog, so the load that never settles has just been given up.
  await act(async () => jest.advanceTimersByTimeAsync(3_000));
  expect(screen.queryByText('Hello Ana') !== null).toBe(isShown);
  // The app is told to go on once, and not at all when the dialog is shown.
  expect(goOn).toHaveBeenCalledTimes(isShown ? 0 : 1);
});
