import { act, screen, userEvent } from '@testing-library/react-native';

import { renderInKit } from './testing';
import { useToastController } from './toast-state';

let toast: ReturnType<typeof useToastController>;

function Controller() {
  toast = useToastController();
  return null;
}

beforeEach(() => {
  jest.useFakeTimers();
  renderInKit(<Controller />);
});

const wait = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds));

async function show(title: string) {
  act(() => toast.show(title));
  await wait(100);
}

test('a toast that replaces another one has its full time', async () => {
  await show('First');
  await wait(3000);
  await show('Second');
  expect(screen.queryByText('First')).toBeNull();
  await wait(5800);
  expect(screen.getByText('Second')).toBeVisible();
  await wait(300);
  expect(screen.queryByText('Second')).toBeNull();
});

test('its button closes it, and the next one shows again', async () => {
  await show('First');
  await userEvent
    .setup({ advanceTimers: jest.advanceTimersByTime })
    .press(screen.getByRole('button', { name: 'Close' }));
  await wait(100);
  expect(screen.queryByText('First')).toBeNull();
  await show('First');
  expect(screen.getByText('First')).toBeVisible();
});
