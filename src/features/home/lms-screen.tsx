/*
 * Shows two turning cog wheels above two lines of text, centred in a scroll view that leaves room
 * for the bottom bar. One animated value drives both wheels, so they can't get out of step.
 */
import { useAtomValue } from 'jotai';
import Cog from 'lucide-react-native/icons/cog';
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { color, isWeb, ScrollView, Text, YStack } from '@/ui';

/** Stands where learning comes later. */
export function LmsScreen() {
  const texts = useI18nContext().LL.lms;
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  return (
    <ScrollView f={1} contentContainerStyle={{ flexGrow: 1 }}>
      <YStack f={1} ai="center" jc="center" gap={30} mb={bottomHeight}>
        <WorkInProgress />
        <Notice>{texts.comingSoon().toUpperCase()}</Notice>
        <Notice>{`~ ${texts.stayTuned()} ~`}</Notice>
      </YStack>
    </ScrollView>
  );
}

function Notice({ children }: { children: string }) {
  return (
    <Text fontSize={20} lineHeight={30} color="#00D0CE" ta="center" mb={10}>
      {children}
    </Text>
  );
}

/** Two wheels that turn each other. */
function WorkInProgress() {
  // Made once and kept over redraws. A new value each time would make the effect below start its
  // animation again.
  const [turn] = useState(() => new Animated.Value(0));

  useEffect(() => {
    // One even turn takes 8 seconds. The loop then jumps from 1 back to 0, which can't be seen
    // because 360 degrees looks like 0. The web has no native driver.
    const animation = Animated.loop(
      Animated.timing(turn, { toValue: 1, duration: 8000, easing: Easing.linear, useNativeDriver: !isWeb }),
    );
    animation.start();
    // The loop has no end of its own, so it is stopped when the screen goes.
    return () => animation.stop();
  }, [turn]);

  // At a value of 0.25 one wheel stands at 90 degrees and the other at -90.
  const rotate = (to: string) => ({
    transform: [{ rotate: turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', to] }) }],
  });

  return (
    <YStack w={250} h={250} aria-hidden>
      <Animated.View style={[{ position: 'absolute', left: 20, top: 70 }, rotate('360deg')]}>
        <Cog size={140} strokeWidth={1} color={color.primary} />
      </Animated.View>
      <Animated.View style={[{ position: 'absolute', left: 140, top: 20 }, rotate('-360deg')]}>
        <Cog size={90} strokeWidth={1.4} color={color.secondary} />
      </Animated.View>
    </YStack>
  );
}
