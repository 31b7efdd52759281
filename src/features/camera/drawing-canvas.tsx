import { memo, useRef, useState } from 'react';
import {
  type GestureResponderEvent,
  PanResponder,
  type PanResponderGestureState,
  StyleSheet,
  View,
} from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { useEvent } from '@/ui';
import { touchSurface } from '@/ui/touch-surface';

export interface Stroke {
  /** In the notation of SVG, and in the points of the canvas. */
  path: string;
  color: string;
}

/** A touch that didn't move leaves a stroke that shows nothing. */
export const hasDrawing = (strokes: Stroke[]) => strokes.some(({ path }) => path.includes('Q'));

const StrokeLine = memo(function StrokeLine({ path, color }: Stroke) {
  return <Path d={path} stroke={color} strokeWidth={5} strokeLinecap="round" strokeLinejoin="round" fill="none" />;
});

const toText = (value: number) => value.toFixed(1);

interface Props {
  strokes: Stroke[];
  onChange(update: (strokes: Stroke[]) => Stroke[]): void;
  /** The colour of strokes that begin from now on. */
  color: string;
  isDisabled?: boolean;
}

/** Fills its parent, which owns the strokes: an empty list wipes the canvas. */
export function DrawingCanvas({ strokes, onChange, color, isDisabled = false }: Props) {
  const start = useRef({ x: 0, y: 0 });
  const last = useRef(start.current);

  const begin = useEvent(({ nativeEvent: { locationX: x, locationY: y } }: GestureResponderEvent) => {
    start.current = last.current = { x, y };
    onChange((before) => [...before, { path: `M${toText(x)} ${toText(y)}`, color }]);
  });

  /** Curves through the middle between two touches: corners of a fast hand come out round. */
  const draw = useEvent((_: GestureResponderEvent, { dx, dy }: PanResponderGestureState) => {
    const { x, y } = last.current;
    const to = { x: start.current.x + dx, y: start.current.y + dy };
    last.current = { x: (x + to.x) / 2, y: (y + to.y) / 2 };
    const curve = `Q${[x, y, last.current.x, last.current.y].map(toText).join(' ')}`;
    onChange((before) => before.map((one, at) => (at < before.length - 1 ? one : { ...one, path: one.path + curve })));
  });

  const [responder] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onMoveShouldSetPanResponder: () => true,
      // A list or sheet around the canvas must not take the stroke over.
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: begin,
      onPanResponderMove: draw,
    }),
  );

  return (
    <View
      pointerEvents={isDisabled ? 'none' : 'box-only'}
      style={[StyleSheet.absoluteFill, touchSurface]}
      {...responder.panHandlers}
    >
      <Svg width="100%" height="100%">
        {strokes.map((stroke, index) => (
          <StrokeLine key={index} {...stroke} />
        ))}
      </Svg>
    </View>
  );
}
