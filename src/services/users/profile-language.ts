import { useEffect } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { isLocale, loadLocaleAsync, type Locale } from '@/i18n/locales';
import { keepLanguage } from '@/platform/page-language';

import { useAuthedUser } from './use-authed-user';
import { userUsecase } from './user-usecase';

/** Shows the app in the language of the signed-in user's profile. It stays after a sign-out, until the next sign-in. */
export function UserLanguageSettingProvider() {
  const { data: user } = useAuthedUser();
  const { setLocale } = useI18nContext();

  useEffect(() => {
    const language = user?.language;
    if (!language || !isLocale(language)) return;
    keepLanguage(language);
    let isCurrent = true;
    loadLocaleAsync(language).then(
      () => isCurrent && setLocale(language),
      // Its texts are missing, or couldn't be fetched: the app goes on in the language that it shows.
      () => undefined,
    );
    return () => {
      isCurrent = false;
    };
  }, [user, setLocale]);

  return null;
}

export function useLanguageSelector() {
  const { data: user } = useAuthedUser();

  /** Saves the language in the profile; to show it is up to the caller. */
  const handleUpdateLanguage = async (language: Locale) => {
    if (!user) return;
    const { displayName, email, role, phoneNumber = '' } = user;
    await userUsecase.updateUser({ displayName, email, role, language, phoneNumber, targetEmail: email });
  };

  return { handleUpdateLanguage };
}
