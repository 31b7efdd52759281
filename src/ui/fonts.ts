import { createFont, isWeb } from 'tamagui';

/** Phones know each face by a name of its own, browsers the whole family by one. */
const family = isWeb ? 'Poppins, Arial, sans-serif' : 'PoppinsRegular';

const weight = {
  400: '400',
  500: '500',
  600: '600',
  800: '800',
  regular: '400',
  medium: '500',
  semiBold: '600',
  extraBold: '800',
} as const;

const regular = { normal: 'PoppinsRegular', italic: 'PoppinsRegularItalic' };
const medium = { normal: 'PoppinsMedium', italic: 'PoppinsMediumItalic' };
const semiBold = { normal: 'PoppinsSemiBold', italic: 'PoppinsSemiBoldItalic' };
const extraBold = { normal: 'PoppinsExtraBold', italic: 'PoppinsExtraBoldItalic' };

const face = { 400: regular, 500: medium, 600: semiBold, 800: extraBold, regular, medium, semiBold, extraBold };

const size = { 1: 6, 2: 8, 3: 10, 4: 12, 5: 14, 6: 16, 7: 18 } as const;
const lineHeight = { 4: 18, 5: 21, 6: 24, 7: 27, 8: 30 } as const;

// The kit fills each gap of a scale with the value before it.
const body = createFont({
  family,
  size: { ...size, true: 14, caption: 12, body: 14, title: 16, subheading: 18, h3: 20, h1: 28 },
  lineHeight: { ...lineHeight, true: 21, caption: 18, body: 21, title: 24, subheading: 27, h3: 30, h1: 42 },
  color: { 4: '$neutralGray800' },
  weight,
  face,
});

const heading = createFont({
  family,
  size: { ...size, 8: 20, 9: 24, 10: 28, true: 16, caption: 12, body: 14, title: 16, h3: 20, h1: 28 },
  lineHeight: { ...lineHeight, 9: 36, 10: 42, true: 24, caption: 18, body: 21, title: 24, h3: 30, h1: 27 },
  color: { 6: '$colorFocus', 7: '$neutralGray800' },
  weight: { ...weight, true: '700' },
  face,
});

export const fonts = { body, heading };

const routerFace = (name: string, fontWeight: '400' | '500' | '600' | '800') =>
  isWeb ? { fontFamily: family, fontWeight } : { fontFamily: name, fontWeight: 'normal' as const };

/** The same faces for what the router draws itself, the titles of its headers above all. */
export const routerFonts = {
  regular: routerFace('PoppinsRegular', '400'),
  medium: routerFace('PoppinsMedium', '500'),
  bold: routerFace('PoppinsSemiBold', '600'),
  heavy: routerFace('PoppinsExtraBold', '800'),
};
