import { createAnimations } from '@tamagui/animations-css';

const smooth = 'cubic-bezier(0.25, 0.1, 0.25, 1)';
const springy = 'cubic-bezier(0.175, 0.885, 0.32, 1.275)';

/** Browsers get durations and curves that look like the phones' springs of the same names. */
export const animations = createAnimations({
  '0ms': '0ms linear',
  '100ms': '100ms ease-out',
  '200ms': '200ms ease-out',
  default: `300ms ${smooth}`,
  lazy: `500ms ${smooth}`,
  slow: `450ms ${smooth}`,
  medium: `300ms ${smooth}`,
  bouncy: `350ms ${springy}`,
  quick: `150ms ${smooth}`,
  quicker: `500ms ${springy}`,
  quickest: `200ms ${springy}`,
});
