import { memo, type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  RefreshControl,
  ScrollView,
  useWindowDimensions,
  View,
} from 'react-native';
import { isWeb } from 'tamagui';

/** What is drawn above and below the visible part, and what of that must be left before more is drawn; in screens. */
const AHEAD = 0.75;
const LEAST_AHEAD = 0.3;
/** So near its end the list asks for more, in screens: who scrolls three in a second must not reach it before the reply. */
const NEAR_END = 3;

interface Props<Row> {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  /** In points. Must be what the row takes. */
  heightOf: (row: Row) => number;
  /** Draws a row anew only when this function or the row has changed. */
  renderRow: (row: Row) => ReactNode;
  /** Where the list begins, in points from its top. */
  initialOffset?: number;
  onScroll?: (offset: number) => void;
  /** Called again and again while the end is near. */
  onNearEnd?: () => void;
  isRefreshing?: boolean;
  onRefresh?: () => void;
  /** Stands in the place of the rows when there are none. */
  empty?: ReactNode;
  footer?: ReactNode;
}

const Row = memo(function Row({
  top,
  row,
  renderRow,
}: {
  top: number;
  row: unknown;
  renderRow: (row: never) => ReactNode;
}) {
  return <View style={{ position: 'absolute', top, left: 0, right: 0 }}>{renderRow(row as never)}</View>;
});

/** How many of the rows end above this place. `tops` are the places of all rows, and the end. */
function countAbove(tops: readonly number[], place: number): number {
  let [low, high] = [0, tops.length - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (tops[middle + 1]! <= place) low = middle + 1;
    else high = middle;
  }
  return low;
}

/**
 * A long list whose rows have known heights. Nothing is measured, so it draws at once wherever it begins, and keeps its place
 * under other screens. `VirtualList` is for rows whose heights follow from their content.
 */
export function RowList<Item>(props: Props<Item>) {
  const { rows, keyOf, heightOf, renderRow, initialOffset = 0, onNearEnd, isRefreshing = false, onRefresh } = props;
  const view = useRef<ScrollView>(null);
  const offset = useRef(initialOffset);
  const isHidden = useRef(false);
  const window = useWindowDimensions();
  const [height, setHeight] = useState(window.height);
  const around = (place: number) => ({ top: place - AHEAD * height, bottom: place + (1 + AHEAD) * height });
  const [drawn, setDrawn] = useState(() => around(initialOffset));

  const tops = useMemo(() => {
    let top = 0;
    return [0, ...rows.map((row) => (top += heightOf(row)))];
  }, [rows, heightOf]);
  const end = tops.at(-1)!;
  const first = countAbove(tops, drawn.top);
  const last = countAbove(tops, drawn.bottom);

  useLayoutEffect(() => {
    if (initialOffset > 0) view.current?.scrollTo({ y: initialOffset, animated: false });
  }, [initialOffset]);

  const askForMore = () => {
    if (!isHidden.current && offset.current + (1 + NEAR_END) * height >= end) onNearEnd?.();
  };
  const judgeEnd = useEffectEvent(askForMore);
  useEffect(() => judgeEnd(), [rows, height]);

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    if (isHidden.current) return;
    offset.current = y;
    props.onScroll?.(y);
    const isShortAbove = drawn.top > 0 && y - LEAST_AHEAD * height < drawn.top;
    const isShortBelow = drawn.bottom < end && y + (1 + LEAST_AHEAD) * height > drawn.bottom;
    if (isShortAbove || isShortBelow) setDrawn(around(y));
    askForMore();
  };

  /** A browser gives a hidden screen no size, and may forget its place. */
  const fit = ({ nativeEvent }: LayoutChangeEvent) => {
    const next = nativeEvent.layout.height;
    const wasHidden = isHidden.current;
    isHidden.current = next === 0;
    if (next === 0) return;
    setHeight(next);
    if (wasHidden) view.current?.scrollTo({ y: offset.current, animated: false });
  };

  return (
    <ScrollView
      ref={view}
      style={{ flex: 1 }}
      contentOffset={{ x: 0, y: initialOffset }}
      scrollEventThrottle={16}
      onScroll={follow}
      onLayout={fit}
      keyboardShouldPersistTaps="handled"
      refreshControl={
        isWeb || !onRefresh ? undefined : <RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />
      }
    >
      {rows.length === 0 ? (
        props.empty
      ) : (
        <View style={{ height: end }}>
          {rows.slice(first, last + 1).map((row, index) => (
            <Row key={keyOf(row)} top={tops[first + index]!} row={row} renderRow={renderRow} />
          ))}
        </View>
      )}
      {props.footer}
    </ScrollView>
  );
}
