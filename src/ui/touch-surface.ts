import { type ViewStyle } from 'react-native';

/** Keeps a browser from scrolling the page or selecting text instead. Phones don't know these. */
export const touchSurface = { touchAction: 'none', userSelect: 'none' } as ViewStyle;
