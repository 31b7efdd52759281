import { type numberKeyboard as onPhones } from './number-keyboard';

/** The browsers of an iPhone have a keyboard of digits alone for numbers, and one with a point that lacks the minus sign. */
export const numberKeyboard: typeof onPhones = /iPhone|iPod/.test(navigator.userAgent) ? 'default' : 'numeric';
