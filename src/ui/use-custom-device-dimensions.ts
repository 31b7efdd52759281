import { Dimensions } from 'react-native';
import { isWeb } from 'tamagui';

/** The month grid's share of a tablet's height. */
export const TABLET_MONTH_HEIGHT_RATIO_PORTRAIT = 0.45;
export const TABLET_MONTH_HEIGHT_RATIO_LANDSCAPE = 0.5;

/** Reads the size at each render and doesn't listen for changes. */
export function useCustomDeviceDimensions() {
  // In a browser the screen says nothing about the room that the page has.
  const { height, width } = Dimensions.get(isWeb ? 'window' : 'screen');
  return {
    height,
    width,
    isTablet: height >= 700 && width >= 800,
    isLandscape: width > height,
    isPortrait: height > width,
  };
}
