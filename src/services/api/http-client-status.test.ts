import { type AuthStatus } from '@/services/session/auth-state';

import { type HttpClientStatus, HttpClientStatusService } from './http-client-status';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));

const now = 1_800_000_000_000;

beforeEach(() => void jest.spyOn(Date, 'now').mockReturnValue(now));

test.each<[boolean, AuthStatus, Date | null, HttpClientStatus]>([
  [true, 'unauthenticated', null, 'offline'],
  [false, 'unauthenticated', null, 'unauthenticated'],
  [false, 'tokenExpired', new Date(now - 1), 'maintenance'],
  [false, 'authenticated', null, 'allowed'],
  [false, 'authenticated', new Date(now), 'allowed'],
  [false, 'authenticated', new Date(now - 1), 'tokenExpired'],
])('offline mode %s, session "%s", expiry %s: %s', (isOffline, status, expiry, expected) => {
  const session = { getStatus: () => status, getExpiredAt: () => expiry };
  const connectivity = { getEnabledOfflineMode: () => isOffline };
  expect(new HttpClientStatusService(session, connectivity).getClientStatus()).toBe(expected);
});
