import { useWindowDimensions } from 'react-native';

import { useKeyboardHeight } from './use-keyboard-height';

/** The height of the screen above the keyboard. Large letters make it as much smaller as texts get longer. */
export function useRoomForTexts(): number {
  const { height, fontScale } = useWindowDimensions();
  return (height - useKeyboardHeight()) / fontScale;
}
