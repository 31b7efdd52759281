import { type KeyboardTypeOptions, Platform } from 'react-native';

/** Digits, a minus sign, and a point or comma. */
export const numberKeyboard: KeyboardTypeOptions = Platform.OS === 'ios' ? 'numbers-and-punctuation' : 'numeric';
