import { onlineManager } from '@tanstack/react-query';
import { fireEvent, userEvent } from '@testing-library/react-native';
import { Slot } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { queryClient } from '@/services/query/query-client';
import { PATIENCE } from '@/services/session/auth-api';
import { AppFrame } from '@/testing/app-frame';

import { AccountActivationScreen } from './account-activation-screen';
import { ForgotPasswordScreen } from './forgot-password-screen';

jest.mock('@/platform/secure-store');

const post = jest.spyOn(apiClient.client, 'post');
const success = { ok: true, problem: null, status: 200, data: {} } as ApiResponse<never>;
const failure = (data?: object, status = 500) =>
  ({ ok: false, problem: status < 500 ? 'CLIENT_ERROR' : 'SERVER_ERROR', status, data }) as ApiResponse<never>;

const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
const user = () => userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });

function Layout() {
  return (
    <AppFrame>
      <Slot />
    </AppFrame>
  );
}

async function open(path: string) {
  const routes = {
    'account-activation': AccountActivationScreen,
    'forgot-password': ForgotPasswordScreen,
    login: () => null,
  };
  const app = renderRouter({ _layout: Layout, ...routes }, { initialUrl: path });
  await wait(500);
  return app;
}

const type = (email: string) => fireEvent.changeText(screen.getByPlaceholderText('Enter email address'), email);
const press = (name: string) => user().press(screen.getByRole('button', { name }));

beforeEach(() => {
  jest.useFakeTimers();
  post.mockReset();
  post.mockResolvedValue(success);
});

afterEach(() => {
  onlineManager.setOnline(true);
  queryClient.clear();
});

test.each([
  ['/account-activation', 'Verify Account', '/v1.0/users/activate-user', 'Activate Your Account'],
  ['/forgot-password', 'Get Reset Link', '/v1.0/users/reset-password', 'Reset Password'],
])('%s: only an address is sent, and the answer leads back to the login', async (path, button, endpoint, title) => {
  const app = await open(path);
  await press(button);
  type('ana@demo');
  await press(button);
  expect(screen.getByText('Please enter a valid email.')).toBeOnTheScreen();
  expect(post).not.toHaveBeenCalled();

  type('Ana@demo.test ');
  await wait(0);
  expect(screen.queryByText('Please enter a valid email.')).toBeNull();
  // The cache's own idea of the network holds nothing back: the request is the better test of it.
  onlineManager.setOnline(false);
  await press(button);
  expect(post.mock.calls).toEqual([[endpoint, { email: 'Ana@demo.test' }, PATIENCE]]);

  await wait(500);
  expect(screen.getByText(title)).toBeOnTheScreen();
  await press('OK');
  await wait(500);
  expect(app.getPathname()).toBe('/login');
  expect(screen.queryByText(title)).toBeNull();
});

test('a second press sends nothing while the address is on its way, unless it was corrected', async () => {
  await open('/forgot-password');
  let answer = (_reply: ApiResponse<never>) => {};
  post.mockImplementation(() => new Promise((resolve) => (answer = resolve)));
  const sent = () => post.mock.calls.map(([, body]) => (body as { email: string }).email);

  type('ana@demo.tes');
  await press('Get Reset Link');
  await press('Get Reset Link');
  expect(sent()).toEqual(['ana@demo.tes']);
  type('ana@demo.test');
  await press('Get Reset Link');
  expect(sent()).toEqual(['ana@demo.tes', 'ana@demo.test']);

  await act(async () => answer(failure()));
  await press('Get Reset Link');
  expect(sent()).toHaveLength(3);
});

test.each([
  ['an unknown address', 404, { message: 'Internal server error' }, 'User ID not found or Invalid user ID'],
  [
    'an unknown address, told as trouble',
    500,
    { message: 'INTERNAL SERVER ERROR' },
    'User ID not found or Invalid user ID',
  ],
  ['another reason', 500, { message: 'Internal server error: mail' }, 'Please try again later.'],
  ['no answer', 500, undefined, 'Please try again later.'],
])('a reset that fails for %s says so and keeps the address', async (_name, status, body, message) => {
  await open('/forgot-password');
  post.mockResolvedValue(failure(body, status));
  type('ana@demo.test');
  await press('Get Reset Link');
  await wait(500);
  expect(screen.getByText('Failed to reset password.')).toBeOnTheScreen();
  expect(screen.getByText(message)).toBeOnTheScreen();
  expect(screen.getByDisplayValue('ana@demo.test')).toBeOnTheScreen();
});
