/*
 * Turns a scroll position into a chosen number and back: number n is in the middle when the list
 * is scrolled to n times the item height. Scrolling, keys and screen reader actions end in
 * `choose`, which limits the number and reports it if it changed. A press on a number only scrolls
 * there, and the scroll events do the choosing. The list must be placed once before its events
 * count.
 */
import { type KeyboardEvent, memo, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, type ScrollView as ScrollViewType } from 'react-native';
import { isWeb, ScrollView, styled, View } from 'tamagui';

import { Text } from './text';

const wheelHeight = 230;
const itemHeight = 60;
/**
 * (230 - 60) / 2 = 85. As padding above and below the numbers, it lets the first and the last one
 * reach the middle; the lines stand at the same distance.
 */
const edge = (wheelHeight - itemHeight) / 2;

const Frame = styled(View, {
  name: 'TimeWheel',
  position: 'relative',
  flex: 1,
  height: wheelHeight,
  role: 'slider',
  tabIndex: 0,
  focusVisibleStyle: { outlineColor: '$primary700', outlineStyle: 'solid', outlineWidth: 2, outlineOffset: -2 },
});

/**
 * Lies over the list, so it must let presses and drags through.
 */
const Lines = styled(View, {
  position: 'absolute',
  left: 0,
  right: 0,
  top: edge,
  height: itemHeight,
  borderColor: '#d8d8d8',
  borderTopWidth: 1,
  borderBottomWidth: 1,
  pointerEvents: 'none',
});

const Item = memo(function Item({ value, isChosen, onPress }: ItemProps) {
  return (
    <View
      h={itemHeight}
      ai="center"
      jc="center"
      cursor="pointer"
      $platform-web={{ scrollSnapAlign: 'center' }}
      onPress={() => onPress(value)}
    >
      <Text subheading userSelect="none" color={isChosen ? '$neutralGray800' : '$neutralGray400'}>
        {value}
      </Text>
    </View>
  );
});

interface ItemProps {
  value: number;
  isChosen: boolean;
  onPress: (value: number) => void;
}

interface Props {
  name: string;
  /** The wheel holds the whole numbers from 0 to below it. */
  count: number;
  /** Read once. */
  initialValue: number;
  onChange: (value: number) => void;
}

/**
 * Home and End rely on the limits in `choose`: with 24 numbers, End from 5 asks for 65 and gets
 * 23. A step of 60 reaches the end from anywhere while `count` is at most 61.
 */
const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, PageUp: -10, PageDown: 10, Home: -60, End: 60 };

/**
 * A wheel of numbers; the one between the lines is chosen. It reports each number that comes there, so that a press on
 * "Save" while the wheel still turns takes what is seen.
 */
export function TimeWheel({ name, count, initialValue, onChange }: Props) {
  const list = useRef<ScrollViewType>(null);
  const isPlaced = useRef(false);
  // The same number as the state, but readable at once: several events may come before the next
  // render.
  const chosen = useRef(initialValue);
  const [value, setValue] = useState(initialValue);

  const choose = (next: number) => {
    const nearest = Math.min(Math.max(next, 0), count - 1);
    // Scroll events repeat the same number many times; the owner hears of it once.
    if (nearest !== chosen.current) {
      chosen.current = nearest;
      setValue(nearest);
      onChange(nearest);
    }
  };

  const turnTo = (next: number, animated: boolean) => list.current?.scrollTo({ y: next * itemHeight, animated });

  const step = (by: number) => {
    // Must come before the turn, which reads the limited number. The scroll event that follows
    // rounds to the same number and reports nothing.
    choose(chosen.current + by);
    turnTo(chosen.current, false);
  };

  const place = () => {
    // Uses the present choice, not the initial one, so a later change of the content's size
    // doesn't turn the wheel back.
    turnTo(chosen.current, false);
    isPlaced.current = true;
  };

  // Until the wheel is in its place, it may report that it stands at 0.
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (isPlaced.current) {
      // The nearest number wins: 290 / 60 is about 4.8 and gives 5. Pulled past the top, -40 gives
      // -1, which becomes 0.
      choose(Math.round(nativeEvent.contentOffset.y / itemHeight));
    }
  };

  return (
    <Frame
      aria-label={name}
      aria-valuemin={0}
      aria-valuemax={count - 1}
      aria-valuenow={value}
      {...(isWeb
        ? {
            onKeyDown: (event: KeyboardEvent) => {
              const by = steps[event.key];
              // Other keys keep their usual effect. For these, the browser's own scrolling is
              // stopped, as it would move the wheel a second time.
              if (by) {
                event.preventDefault();
                step(by);
              }
            },
          }
        : {
            accessible: true,
            accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
            onAccessibilityAction: (event: { nativeEvent: { actionName: string } }) =>
              step(event.nativeEvent.actionName === 'increment' ? 1 : -1),
          })}
    >
      <ScrollView
        ref={list}
        showsVerticalScrollIndicator={false}
        snapToInterval={itemHeight}
        decelerationRate="fast"
        scrollEventThrottle={16}
        contentOffset={{ x: 0, y: initialValue * itemHeight }}
        contentContainerStyle={{ paddingVertical: edge }}
        $platform-web={{ scrollSnapType: 'y mandatory' }}
        onContentSizeChange={place}
        onScroll={follow}
        onMomentumScrollEnd={follow}
      >
        {Array.from({ length: count }, (_, item) => (
          <Item key={item} value={item} isChosen={item === value} onPress={(pressed) => turnTo(pressed, true)} />
        ))}
      </ScrollView>
      <Lines />
    </Frame>
  );
}
