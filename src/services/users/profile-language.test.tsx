import { act, render, renderHook } from '@testing-library/react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import * as locales from '@/i18n/locales';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { useLanguageSelector, UserLanguageSettingProvider } from './profile-language';
import { getAuthedUser } from './signed-in-user';
import { useAuthedUser } from './use-authed-user';
import { userQueryKey } from './user-query-key';
import { userUsecase } from './user-usecase';

jest.mock('./use-authed-user');
jest.mock('./profile-change', () => ({ ...jest.requireActual('./profile-change'), changeFailure: () => ({}) }));
jest.mock('@/i18n/i18n-context');
jest.mock('@/platform/secure-store');

const unhandled = jest.fn();
beforeAll(() => void process.on('unhandledRejection', unhandled));
afterAll(() => {
  process.off('unhandledRejection', unhandled);
  queryClient.clear();
});

test.each([
  ['es', undefined, ['es']],
  ['es', new Error('Loading the chunk failed'), []],
  ['en-US', undefined, []],
  ['fr', undefined, []],
  [undefined, undefined, []],
])('with %j in the profile and %p, the app changes to %j', async (language, failure, shown) => {
  const setLocale = jest.fn();
  jest.mocked(useI18nContext).mockReturnValue({ setLocale } as never);
  jest.mocked(useAuthedUser).mockReturnValue({ data: { userID: 'ana', language } } as never);
  const load = jest.spyOn(locales, 'loadLocaleAsync');
  if (language === 'es') {
    load.mockImplementationOnce(async () => {
      if (failure) throw failure;
    });
  }

  render(<UserLanguageSettingProvider />);
  await new Promise((resolve) => setTimeout(resolve));
  expect(setLocale.mock.calls.flat()).toEqual(shown);
  expect(unhandled).not.toHaveBeenCalled();
});

describe('a chosen language', () => {
  const user = { userID: 'ana', language: 'es', displayName: 'Ana', email: 'ana@demo.test', role: 'auditor' };
  const setLocale = jest.fn();
  const update = jest.spyOn(userUsecase, 'updateUser');
  const shown = () => setLocale.mock.lastCall?.[0];
  const settle = () => act(() => new Promise<void>((resolve) => setTimeout(resolve)));

  function openApp() {
    const { result, unmount } = renderHook(useLanguageSelector, {
      wrapper: ({ children }) => (
        <RootStoreProvider>
          <UserLanguageSettingProvider />
          {children}
        </RootStoreProvider>
      ),
    });
    return { choose: (language: locales.Locale) => act(() => result.current.handleUpdateLanguage(language)), unmount };
  }

  beforeEach(() => {
    jest.spyOn(locales, 'loadLocaleAsync').mockResolvedValue();
    jest.mocked(useI18nContext).mockReturnValue({ setLocale } as never);
    jest.mocked(useAuthedUser).mockReturnValue({ data: user } as never);
    authStateRepository.setUserId('ana');
    authStateRepository.setStatus('authenticated');
    connectivityStateRepository.setEnabledOfflineMode(false);
    queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), user);
    update.mockReset();
  });

  test('shows at once, and the old one is back when the server refuses it', async () => {
    let refuse = (_reason: Error) => undefined as void;
    update.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
    openApp().choose('ko');
    await settle();
    expect(shown()).toBe('ko');
    expect(update.mock.calls).toEqual([[expect.objectContaining({ language: 'ko', targetEmail: user.email })]]);
    refuse(new Error('Not now'));
    await settle();
    expect(shown()).toBe('es');
  });

  test('holds after a restart without a network, and is sent when there is one', async () => {
    connectivityStateRepository.setEnabledOfflineMode(true);
    const { choose, unmount } = openApp();
    choose('ko');
    await settle();
    unmount();
    setLocale.mockClear();

    openApp();
    await settle();
    expect([shown(), update.mock.calls.length]).toEqual(['ko', 0]);
    update.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
    act(() => connectivityStateRepository.setEnabledOfflineMode(false));
    await settle();
    expect([shown(), update.mock.calls.length]).toEqual(['ko', 1]);

    update.mockResolvedValue(undefined);
    jest.mocked(useAuthedUser).mockReturnValue({ data: { ...user } } as never);
    openApp();
    await settle();
    expect(getAuthedUser()?.language).toBe('ko');
  });
});
