import { createContext, type PropsWithChildren, useCallback, useContext, useEffect, useState } from 'react';

import { createAccessor } from './accessor';
import { EnglishNotLoaded } from './english-not-loaded';
import { baseLocale, type Dictionary, loadedLocales, loadLocaleAsync, type Locale, type Translations } from './locales';

interface I18n {
  LL: Translations;
  locale: Locale;
  /** Call it after `loadLocaleAsync` of the same code has completed. */
  setLocale: (locale: Locale) => void;
}

/** Empty outside `I18nProvider`: every view that shows text stands inside it. */
export const I18nContext = createContext({} as I18n);

let latest: Translations = createAccessor({} as Dictionary);

/** The texts of the language shown now, for code outside the tree. Views take them from `useI18nContext`. */
export function currentLL(): Translations {
  return latest;
}

export function useI18nContext(): I18n {
  return useContext(I18nContext);
}

/** Draws nothing until English is loaded. */
export function I18nProvider({ children }: PropsWithChildren) {
  const [state, setState] = useState<'loading' | 'failed' | I18n>('loading');

  const setLocale = useCallback(function setLocale(locale: Locale) {
    const dictionary = loadedLocales[locale];
    if (!dictionary) {
      throw new Error(`The texts of "${locale}" are not loaded yet`);
    }
    latest = createAccessor(dictionary);
    setState({ LL: latest, locale, setLocale });
  }, []);

  const start = useCallback(async () => {
    try {
      await loadLocaleAsync(baseLocale);
    } catch {
      setState('failed');
      return;
    }
    setLocale(baseLocale);
  }, [setLocale]);

  useEffect(() => {
    void start();
  }, [start]);

  switch (state) {
    case 'loading':
      return null;
    case 'failed':
      return <EnglishNotLoaded onRetry={start} />;
    default:
      return <I18nContext.Provider value={state}>{children}</I18nContext.Provider>;
  }
}
