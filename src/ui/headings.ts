import { H1 as KitH1, H3 as KitH3, Heading, Paragraph, styled } from 'tamagui';

export const Caption = styled(Paragraph, {
  name: 'Caption',
  fontWeight: '$semiBold',
  fontSize: '$caption',
  lineHeight: '$caption',
  color: 'unset',
});

/** Of a part of a screen, or of what lies over it. A screen's own title is an `h1`. */
export const Title = styled(Heading, {
  name: 'Title',
  render: 'h2',
  fontWeight: '$semiBold',
  fontSize: '$title',
  lineHeight: '$title',
  color: '$neutralGray800',
});

export const H1 = styled(KitH1, {
  name: 'H1',
  fontWeight: '$semiBold',
  fontSize: '$h1',
  color: '$neutralGray800',
});

export const H3 = styled(KitH3, {
  name: 'H3',
  // Named after its size. It stands right below a screen's title.
  render: 'h2',
  fontWeight: '$semiBold',
  fontSize: '$h3',
  color: '$neutralGray800',
});
