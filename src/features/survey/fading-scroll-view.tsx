/*
 * Decides from three measures of a scroll view, each kept by its own event, whether a gradient
 * covers its lower edge.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { type PropsWithChildren, useState } from 'react';
import { StyleSheet } from 'react-native';

import { color, ScrollView, YStack } from '@/ui';

/** Its content fades at the lower edge while more of it lies below. */
export function FadingScrollView({ children }: PropsWithChildren) {
  // With all three at 0 the difference is 0, so no fade shows before the first layout.
  const [height, setHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(0);
  const [scrolled, setScrolled] = useState(0);
  // Of 500 points of content in a window of 270, an offset of 200 leaves 30 below and the fade
  // shows; at 225 only 5 are left and it goes.
  return (
    <YStack f={1}>
      <ScrollView
        f={1}
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={50}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        onContentSizeChange={(_, size) => setContentHeight(size)}
        onScroll={({ nativeEvent }) => setScrolled(nativeEvent.contentOffset.y)}
      >
        {children}
      </ScrollView>
      {contentHeight - height - scrolled > 8 && (
        <LinearGradient colors={[`${color.shade0}00`, color.shade0]} style={styles.fade} />
      )}
    </YStack>
  );
}

/**
 * The fade takes no touches, so what lies under it can still be pressed.
 */
const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 48, pointerEvents: 'none' },
});
