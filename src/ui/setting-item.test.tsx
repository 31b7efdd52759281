import { userEvent } from '@testing-library/react-native';
import { renderRouter, screen } from 'expo-router/testing-library';

import { SettingItem } from './setting-item';
import { UiKitProvider } from './ui-kit-provider';

const onPress = jest.fn();

beforeEach(() => onPress.mockClear());

test.each([
  ['opens its route', { href: '/about' }, '/about', 0],
  ['does what its caller says instead', { href: '/about', onPress }, '/', 1],
  ['with an empty route has none', { href: '', onPress }, '/', 1],
  ['that is disabled does nothing', { href: '/about', onPress, disabled: true }, '/', 0],
])('a row %s', async (_name, props, path, presses) => {
  const Settings = () => (
    <UiKitProvider>
      <SettingItem {...props}>
        <SettingItem.Label>About</SettingItem.Label>
      </SettingItem>
    </UiKitProvider>
  );
  const app = renderRouter({ index: Settings, about: () => null }, { initialUrl: '/' });
  await userEvent.press(screen.getByText('About'));
  expect(app.getPathname()).toBe(path);
  expect(onPress).toHaveBeenCalledTimes(presses);
});
