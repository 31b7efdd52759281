import { atom, useAtom, useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { getAppearance, onAppearanceChange } from '@/platform/appearance';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';
import { CacheStorageMMKV, GET_MMKV_TYPE } from '@/services/stores/storage';

export const appThemeKey = 'appTheme';

export const ThemeVariant = { light: 'light', dark: 'dark', system: 'system' } as const;

const cache = new CacheStorageMMKV();

/** The stored choice. Nothing is drawn with it: the screens are always light. */
export const appThemeAtom = atom(cache.getMMKVCache(appThemeKey, GET_MMKV_TYPE.STRING));

export const currentThemeAtom = atom((get) => {
  const theme = get(appThemeAtom);
  return theme === ThemeVariant.system ? getAppearance() : theme;
});

// The theme provider stands above the provider of the root store, so the store is named here.
const inRootStore = { store: rootStateStore };

export const useAppTheme = () => useAtom(appThemeAtom, inRootStore);
export const useCurrentTheme = () => useAtomValue(currentThemeAtom, inRootStore);
export const useRootTheme = () => [useCurrentTheme()];

/** Keeps the stored choice in step with the phone's appearance, whose first change replaces "system". */
export function useThemeChoiceEffect() {
  const [theme, setTheme] = useAppTheme();

  useEffect(() => onAppearanceChange((appearance) => setTheme(appearance ?? undefined)), [setTheme]);

  useEffect(() => {
    const choice = theme ?? ThemeVariant.system;
    try {
      cache.setMMKVCache(appThemeKey, choice);
    } catch (error) {
      // A full phone: thrown from here, it would take the whole app off the screen.
      observabilitySentry.logError(error);
    }
    setTheme(choice);
  }, [theme, setTheme]);
}
