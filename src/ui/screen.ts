import { styled, YStack } from 'tamagui';

/**
 * The outermost frame of a full screen. In a wide window it is a column in the middle, so that no screen has to care for
 * long lines and stretched buttons.
 */
export const Screen = styled(YStack, {
  name: 'Screen',
  backgroundColor: '$shade0',
  flex: 1,
  // What lies over the screen's lower edge stays in the column.
  position: 'relative',
  width: '100%',
  maxWidth: '$page',
  alignSelf: 'center',
});
