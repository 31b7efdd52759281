import { act, render } from '@testing-library/react-native';

import { RootStoreProvider } from '@/services/stores/root-state-store';

import { authApiRepository } from './auth-api';
import { authController } from './auth-controller';
import { authStateRepository } from './auth-state';

jest.mock('@/services/error-reports/observability-sentry', () => ({
  observabilitySentry: { logError: jest.fn(), logEvent: jest.fn() },
}));
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));
jest.mock('@/services/navigation/use-router', () => ({ useRouter: jest.fn() }));
jest.mock('@/platform/secure-store');
jest.mock('@/platform/life-cycle', () => ({ isAppActive: () => true, onAppActiveChange: () => () => undefined }));

test('while the server is out of reach, an expired token is tried once a minute', async () => {
  jest.useFakeTimers();
  const refresh = jest
    .spyOn(authApiRepository, 'refreshToken')
    .mockResolvedValue({ ok: false, status: null, problem: 'NETWORK_ERROR', data: null } as never);
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  authStateRepository.setExpiredAt(new Date(Date.now() - 1000));

  void authController.init();
  render(
    <RootStoreProvider>
      <authController.TokenRenewalProvider />
    </RootStoreProvider>,
  );
  // Each renewal makes three attempts.
  await act(() => jest.advanceTimersByTimeAsync(50_000));
  expect(refresh).toHaveBeenCalledTimes(3);
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(refresh).toHaveBeenCalledTimes(6);
  expect(authStateRepository.getStatus()).toBe('authenticated');
});
