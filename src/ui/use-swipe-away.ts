import { useMemo } from 'react';
import { Animated, PanResponder } from 'react-native';

const threshold = 50;

/** Props for an `Animated.View` that follows the finger sideways; beyond the threshold it leaves. */
export function useSwipeAway(onAway: () => void) {
  return useMemo(() => {
    const x = new Animated.Value(0);
    const backToPlace = () => Animated.spring(x, { toValue: 0, useNativeDriver: false }).start();

    const { panHandlers } = PanResponder.create({
      // Less is a press on a button inside.
      onMoveShouldSetPanResponder: (_event, { dx, dy }) => Math.abs(dx) > 5 && Math.abs(dx) > Math.abs(dy),
      onPanResponderMove: (_event, { dx }) => x.setValue(dx),
      onPanResponderRelease: (_event, { dx }) => (Math.abs(dx) > threshold ? onAway() : backToPlace()),
      onPanResponderTerminate: backToPlace,
    });
    return { ...panHandlers, style: { transform: [{ translateX: x }] } };
  }, [onAway]);
}
