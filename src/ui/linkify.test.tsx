/*
 * Presses the same mail link twice, first with a device that opens it and then with one that
 * refuses, and expects the notice only after the refusal.
 */
import { screen, userEvent } from '@testing-library/react-native';
import { Linking } from 'react-native';

import { Linkify } from './linkify';
import { renderInKit } from './testing';

test('a link that the device has nothing for says so', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValueOnce(true);
  renderInKit(<Linkify text="Ask ana@example.com" />);
  const press = () => userEvent.press(screen.getByRole('link', { name: 'ana@example.com' }));
  await press();
  expect(openURL).toHaveBeenCalledWith('mailto:ana@example.com');
  expect(screen.queryByText("This can't be opened on your device")).toBeNull();

  // The notice appears only after the rejected promise has been handled, so `findByText` waits for
  // it.
  openURL.mockRejectedValueOnce(new Error('No activity found'));
  await press();
  expect(await screen.findByText("This can't be opened on your device")).toBeOnTheScreen();
});
