import { type KeyboardEvent, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, Text, View } from 'react-native';

import { color, isWeb } from '@/ui';

import { look } from './look';

interface Props {
  label: string;
  lowest: number;
  highest: number;
  /** Nothing while there is no answer: the thumb then waits at the lowest position. */
  value: number | undefined;
  isDisabled: boolean;
  /** Hears of a position when the finger leaves the slider, and of each one that the keyboard chooses. */
  onChoose: (position: number) => void;
}

const THUMB = 32;
/** More numbers don't fit side by side on a small phone. */
const MOST_MARKS = 11;

const styles = StyleSheet.create({
  // A vertical movement still scrolls the page.
  touched: isWeb ? ({ touchAction: 'pan-y', cursor: 'pointer' } as object) : {},
  way: { height: 44, justifyContent: 'center' },
  disabled: { opacity: 0.5 },
  track: { height: 6, borderRadius: 3, backgroundColor: color.neutralGray200, overflow: 'hidden' },
  passed: { height: 6, backgroundColor: color.primary },
  // As wide as the way of the thumb's middle.
  marks: { height: 18, marginHorizontal: THUMB / 2 },
  mark: {
    position: 'absolute',
    width: THUMB,
    marginLeft: -THUMB / 2,
    textAlign: 'center',
    color: color.neutralGray600,
  },
  thumb: {
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    borderWidth: 2,
    borderColor: color.primary,
    backgroundColor: color.shade0,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

const keySteps: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 };

/** Chooses one of the whole numbers of a scale. The thumb shows the chosen one. */
export function ScaleSlider({ label, lowest, highest, value, isDisabled, onChoose }: Props) {
  const [width, setWidth] = useState(0);
  const [held, setHeld] = useState<number>();
  const shown = held ?? value;
  const position = Math.min(Math.max(shown ?? lowest, lowest), highest);
  const steps = highest - lowest;
  const way = Math.max(width - THUMB, 0);
  const left = steps > 0 ? ((position - lowest) / steps) * way : 0;

  const clamp = (number: number) => Math.min(Math.max(number, lowest), highest);
  const positionAt = ({ nativeEvent }: GestureResponderEvent) =>
    way > 0 ? clamp(Math.round(lowest + ((nativeEvent.locationX - THUMB / 2) / way) * steps)) : lowest;
  const chooseByKey = (event: KeyboardEvent) => {
    const step = keySteps[event.key];
    const next = event.key === 'Home' ? lowest : event.key === 'End' ? highest : step && clamp(position + step);
    if (next === undefined) return;
    event.preventDefault();
    onChoose(next);
  };
  const touch = {
    onStartShouldSetResponder: () => true,
    onResponderTerminationRequest: () => false,
    onResponderGrant: (event: GestureResponderEvent) => {
      setHeld(positionAt(event));
      // Phones then don't scroll the screen with the same finger.
      return true;
    },
    onResponderMove: (event: GestureResponderEvent) => setHeld(positionAt(event)),
    onResponderRelease: (event: GestureResponderEvent) => {
      setHeld(undefined);
      onChoose(positionAt(event));
    },
    onResponderTerminate: () => setHeld(undefined),
    ...(isWeb && { tabIndex: 0 as const, onKeyDown: chooseByKey }),
  };

  return (
    <View
      role="slider"
      aria-label={label}
      aria-valuemin={lowest}
      aria-valuemax={highest}
      aria-valuenow={shown}
      aria-disabled={isDisabled}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        !isDisabled && onChoose(clamp(position + (nativeEvent.actionName === 'increment' ? 1 : -1)))
      }
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.touched, isDisabled && styles.disabled]}
      {...(!isDisabled && touch)}
    >
      <View pointerEvents="none" style={styles.way}>
        <View style={styles.track}>
          <View style={[styles.passed, { width: left + THUMB / 2 }]} />
        </View>
        <View style={[styles.thumb, { left }]}>
          <Text style={[look.caption, look.bold]}>{shown}</Text>
        </View>
      </View>
      {/* Inside, because people press the number itself. */}
      <Marks lowest={lowest} steps={steps} />
    </View>
  );
}

/** All numbers of a short scale, and some of a long one: its ends always. */
function Marks({ lowest, steps }: { lowest: number; steps: number }) {
  const between = Math.ceil(steps / (MOST_MARKS - 1)) || 1;
  const places = Array.from({ length: Math.ceil(steps / between) }, (_, count) => count * between);
  // The last one before the end may stand too close to it.
  const marks = [...places.filter((place) => steps - place > between * (2 / 3)), steps];
  return (
    <View aria-hidden pointerEvents="none" style={styles.marks}>
      {marks.map((place) => (
        <Text key={place} style={[look.caption, styles.mark, { left: `${steps && (place / steps) * 100}%` }]}>
          {lowest + place}
        </Text>
      ))}
    </View>
  );
}
