import { AppState } from 'react-native';

export const isAppActive = () => AppState.currentState === 'active';

/** Told whenever the app comes to the front or leaves it. */
export function onAppActiveChange(listener: (isActive: boolean) => void): () => void {
  let wasActive = isAppActive();
  const subscription = AppState.addEventListener('change', (state) => {
    const isActive = state === 'active';
    if (isActive !== wasActive) {
      wasActive = isActive;
      listener(isActive);
    }
  });
  return () => subscription.remove();
}
