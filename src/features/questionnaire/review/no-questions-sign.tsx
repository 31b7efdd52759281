/*
 * Draws a clipboard on a disc that rises and sinks, with a shadow below that shrinks and pales as
 * the disc goes up. Both movements are worked out from the same height.
 */
import Clipboard from 'lucide-react-native/icons/clipboard';
import { StyleSheet, View } from 'react-native';

import { type Motion } from '@/platform/contracts';
import { Moving } from '@/platform/moving';
import { color } from '@/ui';

/**
 * Shared by disc and shadow, which would drift apart with different times.
 */
const TURN_MS = 4000;

/** From 0 on the ground to 1 and back. */
const heightAt = (moment: number) => (1 - Math.cos(2 * Math.PI * moment)) / 2;
/**
 * The height is 0 at moment 0, 1 at 0.5 and 0 again at 1, so rounds join without a jump. Halfway
 * the disc is 10 higher and the shadow has scale 0.75 and opacity 0.5.
 */
const float: Motion = (moment) => ({ y: -10 * heightAt(moment) });
const fade: Motion = (moment) => ({ scale: 1 - 0.25 * heightAt(moment), opacity: 1 - 0.5 * heightAt(moment) });

/** An empty clipboard that floats over its shadow. */
export function NoQuestionsSign({ size }: { size: number }) {
  // All parts scale with size: 100 gives a disc of 60, an icon of 30 and a shadow 36 wide.
  const disc = size * 0.6;
  return (
    <View aria-hidden style={[styles.sign, { width: size, height: size }]}>
      <Moving motion={float} milliseconds={TURN_MS}>
        <View style={[styles.disc, { width: disc, height: disc, borderRadius: disc / 2 }]}>
          <Clipboard size={size * 0.3} strokeWidth={1.75} color={color.primary500} />
        </View>
      </Moving>
      <Moving motion={fade} milliseconds={TURN_MS} style={[styles.shadow, { width: disc * 0.6 }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  sign: { alignItems: 'center', justifyContent: 'center', gap: 8 },
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: color.primary50 },
  shadow: { height: 6, borderRadius: 3, backgroundColor: color.neutralGray200 },
});
