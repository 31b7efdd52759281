import { styled, Text as KitText } from 'tamagui';

export const Text = styled(KitText, {
  name: 'Text',
  fontFamily: '$body',
  color: '$neutralGray800',
  // As `body` and `regular` say it. As default variants they would be looked up in each text anew.
  fontSize: '$body',
  lineHeight: '$body',
  fontWeight: '$regular',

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
});
