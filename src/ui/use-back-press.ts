import { useEffect } from 'react';
import { BackHandler } from 'react-native';
import { isWeb, useEvent } from 'tamagui';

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
