import { Card as KitCard, styled, withStaticProperties } from 'tamagui';

const Frame = styled(KitCard, {
  name: 'Card',
  gap: '$4',
  backgroundColor: 'white',
  borderRadius: '$8',
  padding: '$4',

  variants: {
    /** Raised above the page. */
    elevate: {
      true: {
        shadowColor: '$shadowColor',
        shadowOffset: { width: 0, height: 2 },
        shadowRadius: 8,
        elevationAndroid: 4,
      },
    },
  } as const,
});

export const Card = withStaticProperties(Frame, {
  Header: KitCard.Header,
  Footer: KitCard.Footer,
  Background: KitCard.Background,
});
