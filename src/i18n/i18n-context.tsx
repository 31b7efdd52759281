import { createContext, type PropsWithChildren, useCallback, useContext, useEffect, useMemo, useState } from 'react';

import { setPageLanguage } from '@/platform/page-language';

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

/** What all accessors read: the texts of the language shown now. */
const shownTexts = {} as Dictionary;

let latest: Translations = createAccessor(shownTexts);

/** The texts for code outside the tree. Views take them from `useI18nContext`, which draws them again in each language. */
export function currentLL(): Translations {
  return latest;
}

export function useI18nContext(): I18n {
  return useContext(I18nContext);
}

/** The language that is shown, with an accessor of its texts. */
type Shown = Pick<I18n, 'LL' | 'locale'>;

function show(locale: Locale): Shown {
  const dictionary = loadedLocales[locale];
  if (!dictionary) {
    throw new Error(`The texts of "${locale}" are not loaded yet`);
  }
  Object.assign(shownTexts, dictionary);
  // A new one, so that what was made from the texts is made anew.
  latest = createAccessor(shownTexts);
  setPageLanguage(locale);
  return { LL: latest, locale };
}

/** Draws nothing until English is loaded. */
export function I18nProvider({ children }: PropsWithChildren) {
  const [state, setState] = useState<'loading' | 'failed' | Shown>(() =>
    loadedLocales[baseLocale] ? show(baseLocale) : 'loading',
  );
  const setLocale = useCallback((locale: Locale) => setState(show(locale)), []);

  const start = useCallback(async () => {
    try {
      await loadLocaleAsync(baseLocale);
    } catch {
      setState('failed');
      return;
    }
    setLocale(baseLocale);
  }, [setLocale]);

  const isLoading = state === 'loading';
  useEffect(() => {
    if (isLoading) void start();
  }, [isLoading, start]);

  const context = useMemo(() => (typeof state === 'object' ? { ...state, setLocale } : undefined), [state, setLocale]);
  if (context) {
    return <I18nContext.Provider value={context}>{children}</I18nContext.Provider>;
  }
  return state === 'failed' ? <EnglishNotLoaded onRetry={start} /> : null;
}
