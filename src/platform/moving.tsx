import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { type MovingProps } from './contracts';
import { moments, useMayMove } from './motion';

export function Moving(props: MovingProps) {
  const mayMove = useMayMove();
  // Each time it begins anew, from its rest.
  return <Loop key={String(mayMove)} {...props} mayMove={mayMove} />;
}

/** Native code moves it: JavaScript may be busy. */
function Loop({ motion, milliseconds, style, children, mayMove }: MovingProps & { mayMove: boolean }) {
  const [{ progress, look }] = useState(() => {
    const progress = new Animated.Value(0);
    const poses = moments.map(motion);
    const follow = (outputRange: number[]) => progress.interpolate({ inputRange: moments, outputRange });
    const translateY = follow(poses.map(({ y = 0 }) => y));
    const scale = follow(poses.map((pose) => pose.scale ?? 1));
    const opacity = follow(poses.map((pose) => pose.opacity ?? 1));
    return { progress, look: { opacity, transform: [{ translateY }, { scale }] } };
  });

  useEffect(() => {
    if (!mayMove) return;
    const turn = { toValue: 1, duration: milliseconds, easing: Easing.linear, useNativeDriver: true };
    const loop = Animated.loop(Animated.timing(progress, turn));
    loop.start();
    return () => loop.stop();
  }, [mayMove, milliseconds, progress]);

  return <Animated.View style={[style, look]}>{children}</Animated.View>;
}
