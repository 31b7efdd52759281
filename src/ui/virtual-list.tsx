import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type Ref } from 'react';
import { View } from 'react-native';

type Props<Item> = FlashListProps<Item> & {
  ref?: Ref<FlashListRef<Item>>;
  /** The usual height of a row. The list measures its rows by itself and does without. */
  estimatedItemSize?: number;
};

/** Draws only the rows near the visible ones, and draws a row that has left the screen anew as another one. */
export function VirtualList<Item>({ estimatedItemSize: _estimatedItemSize, ...props }: Props<Item>) {
  return <FlashList {...props} />;
}

/** The root of a cell that a screen draws itself, for the list's `CellRendererComponent`. */
export function CellContainer({ index: _index, ...props }: ComponentProps<typeof View> & { index: number }) {
  return <View {...props} />;
}
