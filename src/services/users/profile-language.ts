import { useAtomValue } from 'jotai';
import { RESET } from 'jotai/utils';
import { useEffect } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { isLocale, loadLocaleAsync, type Locale } from '@/i18n/locales';
import { keepLanguage } from '@/platform/page-language';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { enableOfflineModeAtom } from '@/services/connectivity/connectivity-state';
import { sendBehind } from '@/services/query/send-behind';
import { authState } from '@/services/session/auth-state';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { changeFailure, getProfile, profileScope } from './profile-change';
import { changeAuthedUser, getAuthedUser, refetchAuthedUser } from './signed-in-user';
import { useAuthedUser } from './use-authed-user';
import { userUsecase } from './user-usecase';

/** What the person chose last, until the profile has it. Also after a restart it holds over the profile's language. */
const unsavedLanguageAtom = personalCell<Locale | null>(null, { storedAs: 'unsaved-language' });

async function saveLanguage(language: Locale): Promise<void> {
  const isLastChoice = () => rootStateStore.get(unsavedLanguageAtom) === language;
  const user = getAuthedUser();
  if (!user || !isLastChoice()) return;
  try {
    await userUsecase.updateUser({ ...getProfile(user), language });
    changeAuthedUser({ language });
  } catch (error) {
    // The provider below sends it again.
    if (error instanceof NoAnswerError) return;
    if (isLastChoice()) rootStateStore.set(unsavedLanguageAtom, RESET);
    void refetchAuthedUser();
    throw error;
  }
  if (isLastChoice()) rootStateStore.set(unsavedLanguageAtom, RESET);
}

/**
 * Shows the app in the language of the signed-in person. It stays after a sign-out, until the next sign-in. A new choice
 * is sent as soon as there is a network, and after a lost one when the person's record comes again or the app starts.
 */
export function UserLanguageSettingProvider() {
  const { data: user } = useAuthedUser();
  const { setLocale } = useI18nContext();
  const unsaved = useAtomValue(unsavedLanguageAtom);
  const isOffline = useAtomValue(enableOfflineModeAtom);
  const isSignedIn = useAtomValue(authState.status) === 'authenticated';
  const language = user && (unsaved ?? user.language);

  useEffect(() => {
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
  }, [user, language, setLocale]);

  useEffect(() => {
    if (!user || !unsaved || isOffline || !isSignedIn) return;
    void sendBehind(() => saveLanguage(unsaved), changeFailure(), profileScope);
  }, [user, unsaved, isOffline, isSignedIn]);

  return null;
}

export function useLanguageSelector() {
  const { data: user } = useAuthedUser();

  /** Shows a language and saves it in the profile. When the server refuses it, the old one is back, and the person is told. */
  const handleUpdateLanguage = (language: Locale): void => {
    const present = rootStateStore.get(unsavedLanguageAtom) ?? user?.language;
    if (user && present !== language) rootStateStore.set(unsavedLanguageAtom, language);
  };

  return { handleUpdateLanguage };
}
