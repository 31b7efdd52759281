import { Label as KitLabel, styled } from 'tamagui';

export const Label = styled(KitLabel, {
  fontSize: '$caption',
  // The kit's labels are as high as a field.
  lineHeight: 24,
  fontWeight: '$semiBold',
});
