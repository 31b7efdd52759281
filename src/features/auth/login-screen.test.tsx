import { onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';

import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { type DeviceInfo, deviceRepository } from '@/services/device/device-info';
import { queryClient } from '@/services/query/query-client';
import { authApiRepository, DeviceRegistrationError, type LoginReply } from '@/services/session/auth-api';
import { AuthError } from '@/services/session/auth-error';
import { authStateRepository } from '@/services/session/auth-state';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { type ServerUser } from '@/services/users/authed-user';
import { renderInKit } from '@/ui/testing';

import { LoginScreen } from './login-screen';

const mockReplace = jest.fn();
jest.mock('@/services/navigation/use-router', () => ({ useRouter: () => ({ replace: mockReplace }) }));
jest.mock('@/platform/secure-store');
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: {
    getAuth: jest.fn(async () => undefined),
    signIn: jest.fn(async () => undefined),
    signOut: jest.fn(async () => undefined),
  },
}));

const ana = { userID: 'ana' } as ServerUser;
const signedInElsewhere = { ...ana, loggedDevices: [{ taveloApp: { uuid: 'other' } }] };
const reply = (user = ana): LoginReply => ({ data: { authorization: 'token', user, expiresIn: 3600 } });

const login = jest.spyOn(authApiRepository, 'login');
const register = jest.spyOn(authApiRepository, 'registerDeviceRaw');
jest.spyOn(console, 'warn').mockImplementation();

const type = (placeholder: string, text: string) =>
  fireEvent.changeText(screen.getByPlaceholderText(placeholder), text);
const press = (name: string) => userEvent.press(screen.getByRole('button', { name }));

function typeAll() {
  type('Enter email address or user ID', 'Ana');
  type('Enter password', 'geheim');
}

beforeEach(() => {
  login.mockReset().mockResolvedValue(reply());
  register.mockReset().mockResolvedValue();
  mockReplace.mockReset();
  jest.spyOn(deviceRepository, 'getDeviceInfo').mockResolvedValue({ uuid: 'this' } as DeviceInfo);
  authStateRepository.clearAuth();
  renderInKit(
    <QueryClientProvider client={queryClient}>
      <RootStoreProvider>
        <LoginScreen />
      </RootStoreProvider>
    </QueryClientProvider>,
  );
});

afterEach(() => {
  onlineManager.setOnline(true);
  act(() => queryClient.clear());
});

test('what stands in the fields is sent once, also in offline mode, and leads to the home page', async () => {
  let answer = (_reply: LoginReply) => {};
  login.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  onlineManager.setOnline(false);
  typeAll();
  const button = screen.getByRole('button', { name: 'Login' });
  fireEvent.press(button);
  fireEvent.press(button);
  await waitFor(() => expect(button).toBeDisabled());
  expect(login.mock.calls).toEqual([[{ email: 'Ana', password: 'geheim' }]]);

  await act(async () => answer(reply()));
  await waitFor(() => expect(mockReplace.mock.calls).toEqual([['/home/home-page']]));
});

test('both fields say so when they are empty, and nothing is sent', async () => {
  await press('Login');
  expect(await screen.findByText('Please enter your password')).toBeOnTheScreen();
  expect(screen.getByText('Enter email address or user ID')).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Login' })).toBeEnabled();
  expect(login).not.toHaveBeenCalled();
});

const wrongPassword = 'Wrong password. Please make sure you have input the correct password.';
const busy = new AuthError('unknown', 'Login failed', { cause: new ServerError(503, undefined) });
const offline = new AuthError('unknown', 'Login failed', { cause: new NoAnswerError('NETWORK_ERROR') });

test.each([
  ['a wrong password', login, new AuthError('wrong-password', 'Invalid password'), wrongPassword],
  ['a server that is too busy', login, busy, 'Please try again later.'],
  ['no network', login, offline, 'Please check your internet connection and try again.'],
  [
    'a network lost meanwhile',
    register,
    new DeviceRegistrationError('NETWORK_ERROR', { cause: new NoAnswerError('NETWORK_ERROR') }),
    'Please check your internet connection and try again.',
  ],
  [
    'a server in trouble',
    register,
    new DeviceRegistrationError('SERVER_ERROR', { cause: new ServerError(500, undefined) }),
    'Please try again later.',
  ],
  ['another reason', register, new Error('Device info not available'), 'Device info not available'],
])('%s: the person reads why, and what was typed stays', async (_name, step, error, text) => {
  (step as jest.Mock).mockRejectedValue(error);
  typeAll();
  await press('Login');
  expect(await screen.findByText(text)).toBeOnTheScreen();
  expect(screen.getByDisplayValue('geheim')).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Login' })).toBeEnabled();
  expect(mockReplace).not.toHaveBeenCalled();
});

test('a login that ends the session on another device asks first, and a failure leads back to the form', async () => {
  login.mockResolvedValue(reply(signedInElsewhere));
  typeAll();
  await press('Login');
  await screen.findByText('Multiple Device Login');
  expect(register).not.toHaveBeenCalled();
  await press('No');
  expect(screen.queryByText('Multiple Device Login')).toBeNull();
  expect(authStateRepository.getFirebaseCredential()).toBeNull();

  register.mockRejectedValueOnce(new Error('Device registration failed'));
  await press('Login');
  await screen.findByText('Multiple Device Login');
  await press('Yes');
  expect(await screen.findByText('Device registration failed')).toBeOnTheScreen();
  expect(screen.queryByText('Multiple Device Login')).toBeNull();

  await press('Login');
  await screen.findByText('Multiple Device Login');
  await press('Yes');
  await waitFor(() => expect(mockReplace).toHaveBeenCalledWith('/home/home-page'));
});
