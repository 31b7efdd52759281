import { type FlashListRef } from '@shopify/flash-list';
import { useRef } from 'react';
import { type LayoutChangeEvent, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';

/**
 * Props of a virtual list that keep its place under another screen. A browser gives a hidden screen no size: the list
 * lays out its rows anew for that and begins at the top when it is back.
 */
export function useScrollPlace<Item>() {
  const ref = useRef<FlashListRef<Item>>(null);
  /** By row, because the heights of those before it are then guessed again. */
  const place = useRef({ row: 0, distance: 0 });
  const isHidden = useRef(false);
  const topOf = (row: number) => ref.current?.getLayout(row)?.y ?? 0;
  return {
    ref,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      if (isHidden.current) return;
      const row = Math.max(0, ref.current?.getFirstVisibleIndex() ?? 0);
      place.current = { row, distance: nativeEvent.contentOffset.y - topOf(row) };
    },
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      const wasHidden = isHidden.current;
      isHidden.current = nativeEvent.layout.height === 0;
      if (wasHidden && !isHidden.current) {
        const { row, distance } = place.current;
        ref.current?.scrollToOffset({ offset: topOf(row) + distance, animated: false });
      }
    },
  };
}
