/*
 * Checks the selection in two ways: the hook is rendered with changing rows and subjects, as a
 * list would do while it reloads, and toggleAll is called directly with sets of ids.
 */
import { act, renderHook } from '@testing-library/react-native';

import { type RepositoryEntity } from './repository-repository';
import { toggleAll, useRepositorySelection } from './selection';

const file = (entityID: string): RepositoryEntity => ({ entityID, name: entityID, kind: 'file' });

test('what leaves the list leaves the selection, and is not ticked when it comes back', async () => {
  const [a, b, c] = ['a', 'b', 'c'].map(file) as [RepositoryEntity, RepositoryEntity, RepositoryEntity];
  const { result, rerender } = await renderHook(
    ({ subject, rows }: { subject: string; rows: RepositoryEntity[] }) => useRepositorySelection(subject, rows),
    { initialProps: { subject: 'trash', rows: [a, b, c] } },
  );
  // Ticked in the reverse of the listed order, to show that the entities come in the order of
  // ticking.
  await act(() => result.current.toggle(c));
  await act(() => result.current.toggle(a));
  expect(result.current.entities).toEqual([c, a]);

  // c is gone for one render only. That must be enough to forget its tick, so after its return
  // just a is left.
  await rerender({ subject: 'trash', rows: [a, b] });
  await rerender({ subject: 'trash', rows: [a, b, c] });
  expect(result.current.entities).toEqual([a]);

  // With its last ticked entry gone, selecting ends altogether instead of going on with nothing
  // ticked.
  await rerender({ subject: 'trash', rows: [b] });
  expect(result.current.isSelecting).toBe(false);

  await act(() => result.current.toggle(b));
  // The row is the same, but the subject isn't: a tick doesn't carry over to another list.
  await rerender({ subject: 'starred', rows: [b] });
  expect(result.current.isSelecting).toBe(false);
});

test('the button for all ticks more than can be ticked one by one, and then none', () => {
  const listed = Array.from({ length: 50 }, (_, index) => `${index}`);
  const first = (count: number) => new Set(listed.slice(0, count));
  // Ten are below the 30 of MAX_TICKED, so all 50 get ticked.
  expect(toggleAll(first(10), listed, false)?.size).toBe(50);
  // In a list without days 30 already count as full, and the button clears them. The grouped list
  // below goes on to 50 and clears only then.
  expect(toggleAll(first(30), listed, false)).toBeUndefined();
  expect(toggleAll(first(30), listed, true)?.size).toBe(50);
  expect(toggleAll(first(50), listed, true)).toBeUndefined();
});
