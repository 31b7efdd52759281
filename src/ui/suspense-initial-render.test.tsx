/*
 * Checks with fake timers that exclusive instances share one queue, where the next one's delay of
 * 100 ms begins only when the one before it is done or gone.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { SuspenseInitialRender } from './suspense-initial-render';

beforeEach(() => jest.useFakeTimers());

const wait = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

function Late({ name }: { name: string }) {
  return (
    <SuspenseInitialRender exclusive fallback={<Text>waiting</Text>}>
      <Text>{name}</Text>
    </SuspenseInitialRender>
  );
}

test('exclusive content appears one after another, also when some of it goes away', () => {
  const page = (names: string[]) => names.map((name) => <Late key={name} name={name} />);
  const { rerender } = render(<>{page(['a', 'b', 'c'])}</>);
  wait(50);
  rerender(<>{page(['b', 'c'])}</>);
  // Taking a away at 50 ms cleared its timer and started b, so b is due at 150 and c at 250.
  wait(99);
  expect(screen.getAllByText('waiting')).toHaveLength(2);
  wait(1);
  expect(screen.getByText('b')).toBeVisible();
  expect(screen.queryByText('c')).toBeNull();
  wait(100);
  expect(screen.getByText('c')).toBeVisible();
});
