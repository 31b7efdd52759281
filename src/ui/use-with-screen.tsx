import { NavigationContext } from 'expo-router/react-navigation';
import { type ReactNode, useContext } from 'react';

/**
 * Phones draw sheets and dialogs at the portal host, outside of every screen. What is in them still has to know its screen:
 * a question in a sheet would stay when a link opens another one.
 */
export function useWithScreen(children: ReactNode) {
  return <NavigationContext.Provider value={useContext(NavigationContext)}>{children}</NavigationContext.Provider>;
}
