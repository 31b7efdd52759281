import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { type MovingProps } from './contracts';
import { moments, useMayMove } from './motion';

/** The browser moves it by itself, by rules that it is given once. */
export function Moving({ motion, milliseconds, style, children }: MovingProps) {
  const mayMove = useMayMove();
  const [{ rest, loop }] = useState(() => {
    const lookAt = (moment: number) => {
      const { y = 0, scale = 1, opacity = 1 } = motion(moment);
      return { opacity, transform: `translateY(${y}px) scale(${scale})` };
    };
    const loop = {
      animationKeyframes: Object.fromEntries(moments.map((moment) => [`${moment * 100}%`, lookAt(moment)])),
      animationDuration: `${milliseconds}ms`,
      animationTimingFunction: 'linear',
      animationIterationCount: 'infinite',
    };
    return StyleSheet.create({ rest: lookAt(0), loop: loop as object });
  });
  return <View style={[style, rest, mayMove && loop]}>{children}</View>;
}
