import { useEffect } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { isLocale, loadLocaleAsync, type Locale } from '@/i18n/locales';
import { keepLanguage } from '@/platform/page-language';
import { sendBehind } from '@/services/query/send-behind';

import { changeFailure, getProfile, profileScope } from './profile-change';
import { changeAuthedUser, getAuthedUser, refetchAuthedUser } from './signed-in-user';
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

  /**
   * Shows a language and saves it in the profile, without a network as soon as there is one. When the server refuses it,
   * the old one is back, and the person is told.
   */
  const handleUpdateLanguage = (language: Locale): void => {
    if (!user || user.language === language) return;
    const { language: before } = user;
    // The provider above shows it.
    changeAuthedUser({ language });
    const save = async () => {
      try {
        await userUsecase.updateUser({ ...getProfile(user), language });
      } catch (error) {
        // Another one may have been chosen since.
        if (getAuthedUser()?.language === language) changeAuthedUser({ language: before });
        void refetchAuthedUser();
        throw error;
      }
    };
    void sendBehind(save, changeFailure(), profileScope);
  };

  return { handleUpdateLanguage };
}
