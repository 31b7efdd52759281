import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect } from 'react';
import { useEvent } from 'tamagui';

/** Closes what lies over a screen when another one opens, as by a link or a notification: it would cover that, too. */
export function useCloseWithScreen(isOpen: boolean, onClose: () => void) {
  const navigation = useContext(NavigationContext);
  const close = useEvent(onClose);
  useEffect(() => (isOpen ? navigation?.addListener('blur', close) : undefined), [isOpen, navigation, close]);
}
