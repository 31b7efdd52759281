import { type KeyboardTypeOptions } from 'react-native';

/** The browsers of an iPhone have a keyboard of digits alone for numbers, and one with a point that lacks the minus sign. */
export const numberKeyboard: KeyboardTypeOptions = /iPhone|iPod/.test(navigator.userAgent) ? 'default' : 'numeric';
