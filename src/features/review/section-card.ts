import { Card, styled } from '@/ui';

/** A part of a long screen, raised above it. */
export const SectionCard = styled(Card, {
  elevate: true,
  marginHorizontal: '$tw4',
  gap: '$tw3',
});
