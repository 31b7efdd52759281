import { type FlashListRef } from '@shopify/flash-list';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { type LayoutChangeEvent, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';

import { useHasSize } from './list-rest';

/**
 * Keeps the place of a virtual list under another screen: a browser scrolls what it doesn't show to the top. A list of
 * something else, another `subject`, begins at its first row.
 */
export function useScrollPlace<Item>(subject: string) {
  const ref = useRef<FlashListRef<Item>>(null);
  /** By row, because the heights of those before it are then guessed again. */
  const place = useRef({ row: 0, distance: 0 });
  const isHidden = useRef(false);
  const hasSize = useHasSize();
  useLayoutEffect(() => {
    if (!hasSize) isHidden.current = true;
  }, [hasSize]);
  const topOf = (row: number) => ref.current?.getLayout(row)?.y ?? 0;

  const headerHeight = useRef(0);
  useEffect(() => {
    const list = ref.current;
    if (!list) return;
    const offset = Math.min(list.getAbsoluteLastScrollOffset(), headerHeight.current);
    // Only now: the list has just moved to a row that was in view before.
    const frame = requestAnimationFrame(() => list.scrollToOffset({ offset, animated: false }));
    return () => cancelAnimationFrame(frame);
  }, [subject]);

  const onHeaderLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    if (nativeEvent.layout.height > 0) headerHeight.current = nativeEvent.layout.height;
  };
  const listProps = {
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
        const offset = topOf(row) + distance;
        // A browser may have gone back to the place by itself. It tells the list, which draws the top, only of a way.
        [offset - 1, offset].forEach((step) => ref.current?.scrollToOffset({ offset: step, animated: false }));
      }
    },
  };
  return { listProps, onHeaderLayout };
}
