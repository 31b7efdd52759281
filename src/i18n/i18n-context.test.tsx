import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { currentLL, I18nProvider, useI18nContext } from './i18n-context';
import { type Dictionary, loadedLocales, loadLocaleAsync } from './locales';

let mockHasNetwork = false;
jest.mock('./en', () => {
  if (!mockHasNetwork) {
    throw new Error('Loading the chunk failed');
  }
  return jest.requireActual('./en');
});

function Status() {
  const { LL, locale, setLocale } = useI18nContext();
  return (
    <Text onPress={() => setLocale('es')}>
      {locale}: {LL.common.completed()}
    </Text>
  );
}

const app = (
  <I18nProvider>
    <Status />
  </I18nProvider>
);

test('without a network at the first visit, the app says so and starts on a later try', async () => {
  render(app);
  expect(screen.toJSON()).toBeNull();

  fireEvent.press(await screen.findByText('Try again'));
  expect(await screen.findByText('Try again')).toBeTruthy();
  expect(currentLL().common.completed()).toBe('');

  mockHasNetwork = true;
  fireEvent.press(screen.getByText('Try again'));
  expect(await screen.findByText('en: Completed')).toBeTruthy();
  expect(currentLL().common.completed()).toBe('Completed');
});

test('another language redraws every view, and reaches code outside the tree and texts handed out before', async () => {
  mockHasNetwork = true;
  render(app);
  const english = await screen.findByText('en: Completed');
  const { completed } = currentLL().common;

  loadedLocales.es = { common: { completed: 'Completado' } } as Dictionary;
  fireEvent.press(english);

  expect(screen.getByText('es: Completado')).toBeTruthy();
  expect(currentLL().common.completed()).toBe('Completado');
  expect(completed()).toBe('Completado');
});

test.each(['fr', 'en-US', 'EN', '', 'constructor'])(
  'loading "%s", which has no texts, changes nothing',
  async (code) => {
    const before = { ...loadedLocales };
    await expect(loadLocaleAsync(code)).rejects.toThrow('There are no texts for the language');
    expect(loadedLocales).toEqual(before);
  },
);
