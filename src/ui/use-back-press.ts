import { useEffect } from 'react';
import { BackHandler } from 'react-native';
import { isWeb, useEvent } from 'tamagui';

import { closeFirst } from '@/platform/browser-back';

/** While `isActive`, Android's back button calls `onBack` instead of leaving the screen. */
export function useBackPress(isActive: boolean, onBack: () => void) {
  const goBack = useEvent(onBack);

  useEffect(() => {
    if (isWeb || !isActive) {
      return;
    }
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      goBack();
      return true;
    });
    return () => subscription.remove();
  }, [isActive, goBack]);
}

/** While something lies over the screen, the back button of the phone or the browser closes that. */
export function useBackToClose(isOpen: boolean, onClose: () => void) {
  const close = useEvent(onClose);
  useBackPress(isOpen, close);
  useEffect(() => (isOpen ? closeFirst(close) : undefined), [isOpen, close]);
}
