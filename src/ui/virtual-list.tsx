import { FlashList, type FlashListProps, type FlashListRef, useFlashListContext } from '@shopify/flash-list';
import { type ComponentProps, type Ref } from 'react';
import { View } from 'react-native';

type Props<Item> = FlashListProps<Item> & {
  ref?: Ref<FlashListRef<Item>>;
  /** The usual height of a row. The list measures its rows by itself and does without. */
  estimatedItemSize?: number;
};

/** Draws only the rows near the visible ones, and draws a row that has left the screen anew as another one. */
export function VirtualList<Item>({ estimatedItemSize: _estimatedItemSize, ...props }: Props<Item>) {
  return <FlashList CellRendererComponent={CellContainer} {...props} />;
}

/** The root of a cell, also of one that a screen draws itself for the list's `CellRendererComponent`. */
export function CellContainer({ index, onLayout, ...props }: ComponentProps<typeof View> & { index: number }) {
  const list = useFlashListContext();
  return (
    <View
      {...props}
      onLayout={(event) => {
        // The size of a row may arrive when the list is shorter already: it would throw.
        if (list?.getRef()?.getLayout(index)) onLayout?.(event);
      }}
    />
  );
}
