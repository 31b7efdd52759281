/*
 * Tests the language picker inside the real provider, with only the saving replaced and the
 * loading of texts made controllable. Each test first queues what the next loads do, then picks
 * languages by pressing, and checks both the code on the button and what was saved.
 */
import { act, screen, userEvent } from '@testing-library/react-native';

import { I18nProvider } from '@/i18n/i18n-context';
import { loadedLocales, loadLocaleAsync } from '@/i18n/locales';
import { renderInKit } from '@/ui/testing';

import { LanguagePicker } from './language-picker';

const mockSave = jest.fn();

// Jest lifts this call above the imports. `mockSave` is read only when the hook runs, by which
// time it is set.
jest.mock('@/services/users/profile-language', () => ({
  useLanguageSelector: () => ({ handleUpdateLanguage: mockSave }),
}));
// Keeps the real loader as the default, so that only loads with a queued answer behave
// differently.
jest.mock('@/i18n/locales', () => {
  const locales = jest.requireActual('@/i18n/locales');
  return { ...locales, loadLocaleAsync: jest.fn(locales.loadLocaleAsync) };
});

const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));

async function choose(language: string) {
  // The pauses between simulated events run on timers too; with fake ones, a press would hang
  // unless it moves the clock itself.
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getByRole('button', { name: /^Language/ }));
  await wait(200);
  await user.press(screen.getByRole('button', { name: language }));
  await wait(200);
}

beforeEach(async () => {
  jest.useFakeTimers();
  mockSave.mockReset();
  renderInKit(
    <I18nProvider>
      <LanguagePicker />
    </I18nProvider>,
  );
  await wait(500);
});

test('a language whose texts can not be loaded changes nothing, and the person is told', async () => {
  // Queued after the picker was drawn, so the load of the chosen language takes it.
  jest.mocked(loadLocaleAsync).mockRejectedValueOnce(new Error('Loading the chunk failed'));
  await choose('Español');
  expect(screen.getByText("Your change wasn't saved")).toBeOnTheScreen();
  expect(screen.getByText('EN')).toBeOnTheScreen();
  expect(mockSave).not.toHaveBeenCalled();
});

test('the last choice holds, however late the texts of an earlier one come', async () => {
  // The two mocked loads bring no texts, so the English ones stand in for both languages.
  loadedLocales.th = loadedLocales.ko = loadedLocales.en;
  let thaiIsLoaded = () => {};
  jest
    .mocked(loadLocaleAsync)
    .mockImplementationOnce(() => new Promise((resolve) => (thaiIsLoaded = resolve)))
    .mockImplementationOnce(async () => {});
  await choose('ภาษาไทย');
  await choose('한국어');
  // Thai arrives after Korean has been applied. By then the last choice is `ko`, so `th` is
  // neither shown nor saved.
  await act(async () => thaiIsLoaded());
  expect(screen.getByText('KO')).toBeOnTheScreen();
  expect(mockSave.mock.calls).toEqual([['ko']]);
});
