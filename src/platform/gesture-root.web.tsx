import { View } from 'react-native';

/** Browsers report gestures by themselves, and the library would be a tenth of the first page. */
export const GestureRoot = View;
