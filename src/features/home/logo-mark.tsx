/*
 * Draws a single stroked path as a small picture that screen readers skip.
 */
import Svg, { Path } from 'react-native-svg';

import { color } from '@/ui';

/** The logo's shop as a white line drawing. */
export function LogoMark() {
  return (
    <Svg width={25} height={22.16} viewBox="0 0 25 22.16" fill="none" aria-hidden>
      <Path d={SHOP} stroke={color.shade0} strokeWidth={1.8} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

/**
 * The view box is as large as the drawn size, 25 by 22.16, so one unit here is one layout point.
 */
const SHOP =
  'M3 1H22A2 2 0 0 1 24 3V5.5A2.88 2.88 0 0 1 18.25 5.5A2.88 2.88 0 0 1 12.5 5.5A2.88 2.88 0 0 1 6.75 5.5A2.88 2.88 0 0 1 1 5.5V3A2 2 0 0 1 3 1ZM3.5 11V19.16A2 2 0 0 0 5.5 21.16H19.5A2 2 0 0 0 21.5 19.16V11M9 14.2L11.6 16.8L16.4 12';
