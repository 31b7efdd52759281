/*
 * Draws three rows, keeps the layout handler of the last one, shortens the list to one row and
 * then calls that old handler, which must neither throw nor bring the row back.
 */
import { screen } from '@testing-library/react-native';
import { type LayoutChangeEvent } from 'react-native';

import { renderInKit } from './testing';
import { Text } from './text';
import { VirtualList } from './virtual-list';

// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  // Three rows of 100 fit into a height of 900, so 'last' is within view.
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 100, height: 100 }),
}));

test('a row may tell its size when the list has become shorter', () => {
  const list = (names: string[]) => (
    <VirtualList data={names} keyExtractor={(name) => name} renderItem={({ item }) => <Text>{item}</Text>} />
  );
  const { rerender } = renderInKit(list(['first', 'second', 'last']));
  let cell = screen.getByText('last');
  // Climbs to the nearest element with a layout handler.
  while (!cell.props.onLayout) cell = cell.parent!;
  const { onLayout } = cell.props;

  rerender(list(['first']));
  // The handler belongs to index 2, while only index 0 is left.
  onLayout({ nativeEvent: { layout: { x: 0, y: 0, width: 100, height: 50 } } } as LayoutChangeEvent);
  expect(screen.queryByText('last')).toBeNull();
});
