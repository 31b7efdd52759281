import { Appearance } from 'react-native';

export type AppearanceName = 'light' | 'dark';

const named = (scheme: unknown) => (scheme === 'light' || scheme === 'dark' ? scheme : undefined);

/** Nothing when the phone states none. */
export const getAppearance = (): AppearanceName | undefined => named(Appearance.getColorScheme());

export function onAppearanceChange(listener: (appearance: AppearanceName | undefined) => void): () => void {
  const subscription = Appearance.addChangeListener(({ colorScheme }) => listener(named(colorScheme)));
  return () => subscription.remove();
}
