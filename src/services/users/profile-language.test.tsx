import { render, renderHook } from '@testing-library/react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import * as locales from '@/i18n/locales';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';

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
afterAll(() => void process.off('unhandledRejection', unhandled));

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

test('a language shows at once, and the old one is back when the server refuses it', async () => {
  const user = { userID: 'ana', language: 'es', displayName: 'Ana', email: 'ana@demo.test', role: 'auditor' };
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), user);
  jest.mocked(useAuthedUser).mockReturnValue({ data: user } as never);
  let refuse = (_reason: Error) => undefined as void;
  const update = jest.spyOn(userUsecase, 'updateUser');
  update.mockReturnValue(new Promise((_, reject) => (refuse = reject)));

  renderHook(useLanguageSelector).result.current.handleUpdateLanguage('ko');
  expect(getAuthedUser()?.language).toBe('ko');
  await new Promise((resolve) => setTimeout(resolve));
  expect(update.mock.lastCall).toEqual([expect.objectContaining({ language: 'ko', targetEmail: user.email })]);
  refuse(new Error('Not now'));
  await new Promise((resolve) => setTimeout(resolve));
  expect(getAuthedUser()?.language).toBe('es');
});
