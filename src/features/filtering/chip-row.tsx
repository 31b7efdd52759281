import { type ComponentRef, useEffect, useRef } from 'react';
import { type LayoutRectangle } from 'react-native';

import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Chip, ScrollView } from '@/ui';

interface Props<Value extends string> {
  choices: readonly { value: Value; label: string }[];
  /** The marked one, if any. */
  value: Value | undefined;
  onPress: (value: Value) => void;
}

/** Brings the marked choice to the middle of the row: it may lie at an edge, or beyond. */
function useMarkInView(marked: string | undefined) {
  const row = useRef<ComponentRef<typeof ScrollView>>(null);
  const rowWidth = useRef(0);
  const places = useRef<Record<string, LayoutRectangle>>({});
  const show = () => {
    const place = marked === undefined ? undefined : places.current[marked];
    if (place && rowWidth.current > 0) row.current?.scrollTo({ x: place.x - (rowWidth.current - place.width) / 2 });
  };
  useEffect(show, [marked]);
  return {
    row,
    onRowLayout(width: number) {
      rowWidth.current = width;
      show();
    },
    onChoiceLayout(value: string, place: LayoutRectangle) {
      places.current[value] = place;
      if (value === marked) show();
    },
  };
}

/** Choices above a list that change what it shows, in a row that scrolls. */
export function ChipRow<Value extends string>({ choices, value: chosen, onPress }: Props<Value>) {
  const { runWithConnectivityCheck } = useConnectivity();
  const { row, onRowLayout, onChoiceLayout } = useMarkInView(chosen);
  return (
    <ScrollView
      ref={row}
      onLayout={({ nativeEvent }) => onRowLayout(nativeEvent.layout.width)}
      f={1}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      // Room for the finger around the chips, which the strip would cut off.
      contentContainerStyle={{ gap: 8, paddingLeft: 4, paddingRight: 16, paddingVertical: 4 }}
    >
      {choices.map(({ value, label }) => (
        <Chip
          key={value}
          px="$tw2.5"
          py="$tw1.5"
          active={value === chosen}
          onLayout={({ nativeEvent }) => onChoiceLayout(value, nativeEvent.layout)}
          onPress={runWithConnectivityCheck(() => onPress(value))}
        >
          {label}
        </Chip>
      ))}
    </ScrollView>
  );
}
