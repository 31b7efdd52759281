import { useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder, StyleSheet, View, type ViewProps } from 'react-native';

import { touchSurface } from '@/ui/touch-surface';

/** How far the fingers move for a step, as a part of their first distance. */
const SPREAD = 0.2;
const PINCH = 0.1;

interface Zoom {
  /** From 0 to 1, in tenths. */
  value: number;
  /** How far the fingers were when the last step was taken. */
  reference: number;
}

const rounded = (value: number) => Math.round(value * 100) / 100;

/** The scale is 1 when a pinch begins. */
export function stepZoom({ value, reference }: Zoom, scale: number): Zoom {
  const spread = rounded(scale - 1);
  const change = rounded(spread - reference);
  if (change >= SPREAD) return { value: Math.min(1, rounded(value + 0.1)), reference: spread };
  if (change <= (spread < 0 ? -PINCH : -SPREAD)) return { value: Math.max(0, rounded(value - 0.1)), reference: spread };
  return { value, reference };
}

function distance({ nativeEvent: { touches } }: GestureResponderEvent): number {
  const [one, other] = touches;
  return one && other ? Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY) : 0;
}

/** Fills its parent, under its controls. */
export const PinchSurface = (props: ViewProps) => <View style={[StyleSheet.absoluteFill, touchSurface]} {...props} />;

/** Zooms while two fingers move on the surface that gets the handlers. */
export function usePinchZoom() {
  const [value, setValue] = useState(0);
  const zoom = useRef<Zoom>({ value: 0, reference: 0 });
  const [responder] = useState(() => {
    let start = 0;
    const isPinch = (event: GestureResponderEvent) => event.nativeEvent.touches.length === 2;
    return PanResponder.create({
      onStartShouldSetPanResponder: isPinch,
      onMoveShouldSetPanResponder: isPinch,
      onPanResponderGrant(event) {
        start = distance(event);
        zoom.current.reference = 0;
      },
      onPanResponderMove(event) {
        const now = distance(event);
        if (!start || !now) return;
        zoom.current = stepZoom(zoom.current, now / start);
        setValue(zoom.current.value);
      },
    });
  });
  return { zoom: value, pinchHandlers: responder.panHandlers };
}
