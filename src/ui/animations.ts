import { createAnimations } from '@tamagui/animations-react-native';

export const animations = createAnimations({
  '0ms': { type: 'timing', duration: 0 },
  '100ms': { type: 'timing', duration: 100 },
  '200ms': { type: 'timing', duration: 200 },
  default: { type: 'spring', damping: 16, mass: 0.8, stiffness: 90 },
  lazy: { type: 'spring', damping: 18, mass: 0.2, stiffness: 10 },
  slow: { type: 'spring', damping: 45, stiffness: 60 },
  medium: { type: 'spring', damping: 16, mass: 0.8, stiffness: 90 },
  bouncy: { type: 'spring', damping: 9, mass: 0.9, stiffness: 120 },
  quick: { type: 'spring', damping: 25, mass: 1, stiffness: 550 },
  quicker: { type: 'spring', damping: 10, mass: 1, stiffness: 100 },
  quickest: { type: 'spring', damping: 15, mass: 0.8, stiffness: 400 },
});
