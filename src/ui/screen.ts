import { styled, YStack } from 'tamagui';

/** The outermost frame of a full screen. */
export const Screen = styled(YStack, {
  name: 'Screen',
  backgroundColor: '$shade0',
  flex: 1,
});
