import { render } from '@testing-library/react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import * as locales from '@/i18n/locales';

import { UserLanguageSettingProvider } from './profile-language';
import { useAuthedUser } from './use-authed-user';

jest.mock('./use-authed-user');
jest.mock('@/i18n/i18n-context');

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
