import { styled, Text as KitText } from 'tamagui';

export const Text = styled(KitText, {
  name: 'Text',
  fontFamily: '$body',
  color: '$neutralGray800',

  variants: {
    body: { true: { fontSize: '$body', lineHeight: '$body' } },
    caption: { true: { fontSize: '$caption', lineHeight: '$caption' } },
    title: { true: { fontSize: '$title', lineHeight: '$title' } },
    subheading: { true: { fontSize: '$subheading', lineHeight: '$subheading' } },
    regular: { true: { fontWeight: '$regular' } },
    bold: { true: { fontWeight: '$semiBold' } },
    red: { true: { color: '$indicatorred' } },
    gray: { true: { color: '$neutralGray500' } },
  } as const,

  defaultVariants: { body: true, regular: true },
});
