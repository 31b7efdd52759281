import { useKeyboardHeight } from './use-keyboard-height';

/** Whether the keyboard on the screen is open. */
export const useIsKeyboardShown = () => useKeyboardHeight() > 0;
