import { createStore } from 'jotai';

import { storage } from '@/services/stores/storage';

import { AuthStateRepository } from './auth-state';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));
jest.mock('@/platform/secure-store');

/** The session as the next start of the app finds it. */
const restart = () => new AuthStateRepository(createStore());

const stored = (session: AuthStateRepository) => ({
  token: session.getAccessToken(),
  refresh: session.getRefreshToken(),
  credential: session.getFirebaseCredential(),
  expiry: session.getExpiredAt(),
  user: session.getUserId(),
  status: session.getStatus(),
});

const none = { token: null, refresh: null, credential: null, expiry: null, user: null, status: 'unauthenticated' };

test('a session survives a restart, and nothing of it survives clearing', () => {
  const session = restart();
  expect(stored(session)).toEqual(none);

  const signedIn = {
    token: 'token-1',
    refresh: 'token-2',
    credential: { email: 'ana', password: 'geheim ž' },
    expiry: new Date('2025-03-30T01:59:59.123Z'),
    user: 'user-1',
    status: 'authenticated',
  } as const;
  session.setAccessToken(signedIn.token);
  session.setRefreshToken(signedIn.refresh);
  session.setFirebaseCredential(signedIn.credential);
  session.setExpiredAt(signedIn.expiry);
  session.setUserId(signedIn.user);
  session.setStatus(signedIn.status);
  expect(storage.getString('authExpiredAt')).toBe('2025-03-30T01:59:59.123Z');
  expect(stored(restart())).toEqual(signedIn);

  session.clearAuth();
  expect(storage.getString('authExpiredAt')).toBe('');
  expect(stored(session)).toEqual(none);
  expect(stored(restart())).toEqual(none);
});

test('clearing the session cancels its requests and none that come later', () => {
  const session = restart();
  const running = session.getAbortSignal();
  session.clearAuth();
  expect(running.aborted).toBe(true);
  expect(session.getAbortSignal().aborted).toBe(false);
});

test('an expiry that is no time counts as missing', () => {
  storage.set('authExpiredAt', 'soon');
  expect(restart().getExpiredAt()).toBeNull();
});
