import MailCheck from 'lucide-react-native/icons/mail-check';
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';

import { color, isWeb, YStack } from '@/ui';

const SIZE = 128;

/** A sent letter: its icon hops, and a ring spreads from it. */
export function EmailSentAnimation() {
  const [progress] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const animation = Animated.loop(
      Animated.timing(progress, { toValue: 1, duration: 2000, easing: Easing.linear, useNativeDriver: !isWeb }),
    );
    animation.start();
    return () => animation.stop();
  }, [progress]);

  const over = (inputRange: number[], outputRange: number[]) => progress.interpolate({ inputRange, outputRange });

  return (
    <YStack w={SIZE} h={SIZE} ai="center" jc="center" aria-hidden>
      <Animated.View
        style={[
          styles.ring,
          { opacity: over([0, 0.7, 1], [1, 0, 0]), transform: [{ scale: over([0, 0.7, 1], [0.6, 1, 1]) }] },
        ]}
      />
      <Animated.View style={[styles.disc, { transform: [{ translateY: over([0, 0.1, 0.25, 1], [0, -8, 0, 0]) }] }]}>
        <MailCheck size={44} color={color.primary500} />
      </Animated.View>
    </YStack>
  );
}

const styles = StyleSheet.create({
  ring: { position: 'absolute', width: SIZE, height: SIZE, borderRadius: SIZE / 2, backgroundColor: color.primary100 },
  disc: {
    width: 80,
    height: 80,
    borderRadius: 40,
    backgroundColor: color.primary50,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
