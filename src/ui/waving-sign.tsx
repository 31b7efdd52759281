import { type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

import { type Motion } from '@/platform/contracts';
import { Moving } from '@/platform/moving';

import { color } from './tokens';

/** Beside the whole sign. */
const DISC = 0.58;
const ICON = 0.34;
const TURN_MS = 3600;

/** Comes out from under the disc, and is gone at the edge. */
const wave =
  (start: number): Motion =>
  (moment) => {
    const way = (moment + start) % 1;
    return { scale: DISC + (1 - DISC) * way * (2 - way), opacity: Math.min(1, 8 * way) * (1 - way) };
  };
const waves = [wave(0), wave(0.5)];

/** By what it stands on. The waves let half of that through. */
const looks = {
  white: { icon: color.primary500, disc: color.primary50, waves: `${color.primary200}80` },
  primary: { icon: color.primary600, disc: color.shade0, waves: `${color.shade0}80` },
};

interface Props {
  icon: ComponentType<{ size: number; strokeWidth: number; color: string }>;
  size: number;
  ground: keyof typeof looks;
  /** Of the icon. Two waves start in each turn, at 0 and at 0.5. */
  motion: Motion;
}

/** Tells of something that went well: waves spread from it, without end. */
export function WavingSign({ icon: Icon, size, ground, motion }: Props) {
  const look = looks[ground];
  const circle = { width: size, height: size, borderRadius: size / 2 };
  return (
    <View aria-hidden style={[circle, styles.middle]}>
      {waves.map((motion, place) => (
        <Moving
          key={place}
          motion={motion}
          milliseconds={TURN_MS}
          style={[StyleSheet.absoluteFill, circle, { backgroundColor: look.waves }]}
        />
      ))}
      <View
        style={[
          styles.middle,
          { width: size * DISC, height: size * DISC, borderRadius: size, backgroundColor: look.disc },
        ]}
      >
        <Moving motion={motion} milliseconds={TURN_MS}>
          <Icon size={size * ICON} strokeWidth={2.5} color={look.icon} />
        </Moving>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ middle: { alignItems: 'center', justifyContent: 'center' } });
