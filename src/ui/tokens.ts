import { createTokens } from 'tamagui';

import { tokens as kitTokens } from './kit-defaults.json';

export const neutralGray = {
  neutralGray: '#F5F5F4',
  neutralGray50: '#F8F8F8',
  neutralGray100: '#F7F8F9',
  neutralGray200: '#E7E7E7',
  neutralGray300: '#D6D6D6',
  neutralGray400: '#B2B2B2',
  neutralGray500: '#929292',
  neutralGray600: '#6A6A6A',
  neutralGray700: '#565656',
  neutralGray800: '#383838',
  neutralGray900: '#181818',
} as const;

export const primaryColors = {
  primary: '#57ABA7',
  primary50: '#E0F0F0',
  primary100: '#C8E5E4',
  primary200: '#90D2CD',
  primary300: '#58BFB5',
  primary400: '#36B1A8',
  primary500: '#268881',
  primary600: '#1F756F',
  primary700: '#206D65',
  primary800: '#1B5A52',
  primary900: '#14423B',
} as const;

const secondaryColors = {
  secondary: '#F6BB42',
  secondary50: '#FFFCE8',
  secondary100: '#FEF8CC',
  secondary200: '#FEF39D',
  secondary300: '#FEEB7E',
  secondary400: '#FDE45E',
  secondary500: '#FBE14B',
  secondary600: '#F9C733',
  secondary700: '#F6BB42',
  secondary800: '#F29D2E',
  secondary900: '#EA7D30',
} as const;

export const tertiaryColors = {
  tertiary: '#7B52AB',
  tertiary50: '#FAFAFF',
  tertiary100: '#F8F7FF',
  tertiary200: '#EAE9F9',
  tertiary300: '#867FF8',
  tertiary400: '#7E78EA',
  tertiary500: '#574FCF',
  tertiary600: '#4137C8',
  tertiary700: '#342CA0',
  tertiary800: '#272178',
  tertiary900: '#1A1650',
} as const;

const indicators = {
  indicatorGreen: '#4FC04F',
  indicatorGreen50: '#E5F9E5',
  indicatorGreen100: '#BDEDBD',
  indicatorGreen200: '#8CE38C',
  indicatorGreen300: '#4FC04F',
  indicatorRed: '#FF002A',
  indicatorRed50: '#FFE5E8',
  indicatorRed100: '#FFB3B8',
  indicatorRed200: '#FF808D',
  indicatorRed300: '#FF4D60',
  indicatorYellow: '#F2C94C',
  indicatorYellow50: '#FFF7E0',
  indicatorYellow100: '#FFE9A8',
  indicatorYellow200: '#FFD768',
  indicatorYellow300: '#F2C94C',
  indicatorOrange: '#FF6B00',
  indicatorOrange50: '#FFF1E5',
  indicatorOrange100: '#FFE1CC',
  indicatorOrange200: '#FFB380',
  indicatorOrange300: '#FF8533',
  // Callers build these from a colour's value: `$indicator${ChipColor.RED}`.
  indicatorgreen: '#4FC04F',
  indicatorred: '#FF002A',
  indicatoryellow: '#F2C94C',
} as const;

const shades = {
  shade0: '#FFFFFF',
  shade10: '#F7F7F7',
  shade20: '#EFEFEF',
  shade30: '#E0E0E0',
  shade40: '#C7C7C7',
  shade50: '#9E9E9E',
  shade60: '#757575',
  shade70: '#5A5A5A',
  shade80: '#383838',
  shade90: '#000000',
  shade100: '#000000',
} as const;

export const purple = {
  purple1: 'hsl(248, 65.0%, 99.4%)',
  purple2: 'hsl(248, 100%, 99.0%)',
  purple3: 'hsl(248, 83.1%, 97.0%)',
  purple4: 'hsl(248, 76.4%, 94.7%)',
  purple5: 'hsl(248, 70.8%, 91.8%)',
  purple6: 'hsl(248, 65.4%, 87.8%)',
  purple7: 'hsl(248, 61.0%, 81.7%)',
  purple8: 'hsl(248, 60.0%, 73.5%)',
  purple9: 'hsl(248, 51.0%, 54.0%)',
  purple10: 'hsl(248, 46.8%, 50.3%)',
  purple11: 'hsl(248, 50.0%, 45.8%)',
} as const;

/** Names by meaning, each the same colour as one of the palette. */
const meanings = {
  white: shades.shade0,
  transparent: 'transparent',
  text: neutralGray.neutralGray800,
  textLight: neutralGray.neutralGray500,
  colorMuted: neutralGray.neutralGray600,
  colorSubtle: neutralGray.neutralGray500,
  success: indicators.indicatorGreen,
  error: indicators.indicatorRed,
  info50: primaryColors.primary50,
  red500: indicators.indicatorRed,
  gray100: neutralGray.neutralGray100,
  neutralgray50: neutralGray.neutralGray50,
  neutralgray100: neutralGray.neutralGray100,
} as const;

/** The palette by bare name, for places that need a colour's value: `color.primary` is "#57ABA7". */
export const color = {
  ...kitTokens.color,
  ...neutralGray,
  ...primaryColors,
  ...secondaryColors,
  ...tertiaryColors,
  ...indicators,
  ...shades,
  ...purple,
  ...meanings,
};

/** `$tw<N>` is 4 × N points, as a size, a space and a radius alike. */
const scale = {
  'tw0.25': 1,
  'tw0.5': 2,
  tw1: 4,
  'tw1.5': 6,
  tw2: 8,
  'tw2.5': 10,
  tw3: 12,
  'tw3.5': 14,
  tw4: 16,
  'tw4.5': 18,
  tw5: 20,
  tw6: 24,
  tw7: 28,
  tw8: 32,
  tw9: 36,
  tw10: 40,
  tw11: 44,
  tw12: 48,
  tw14: 56,
  tw16: 64,
  tw20: 80,
  tw24: 96,
  tw28: 112,
  tw32: 128,
  tw36: 144,
  tw40: 160,
} as const;

/** How wide things get on tablets and desktops: fields and their buttons, and a whole screen. */
const widths = { form: 480, page: 640 } as const;

export const tokens = createTokens({
  zIndex: kitTokens.zIndex,
  color,
  size: { ...kitTokens.size, ...scale, tw96: 384, ...widths },
  space: { ...kitTokens.space, ...scale },
  radius: { ...kitTokens.radius, ...scale },
});

/** The size of icon-font glyphs on the camera screens. */
export const ICON_SIZE = 24;
