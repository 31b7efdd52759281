/*
 * Runs the real logout over the app's shared stores and looks at what is left afterwards. Before
 * each test a session, a search text, a cached query and stored entries of several kinds are laid
 * down as Ana's. One test signs her out; the other clears her data while a session goes on.
 */
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { authApiRepository } from './auth-api';
import { authStateRepository } from './auth-state';
import { logoutUserUsecase } from './logout';
import { forgetPersonalData, lastSignedInUser } from './personal-data';

jest.mock('@/services/error-reports/observability-sentry', () => ({
  observabilitySentry: { logError: jest.fn(), removeUserInfo: jest.fn() },
}));
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: { signOut: jest.fn() } }));
jest.mock('@/platform/secure-store');

const search = personalCell('', { storedAs: 'search' });

beforeEach(() => {
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  lastSignedInUser.set('ana');
  storage.set('questionnaires/ana/report-1', 'answers');
  storage.set('questionnaires-unreadable/ana/report-1/2026', '{"quest');
  // Begins like the kept entries but must go: a bare match on the word `questionnaires` would keep
  // it.
  storage.set('questionnaires-of-today', 'of today');
  storage.set('schedules', 'of today');
  rootStateStore.set(search, 'market');
  queryClient.setQueryData(['sites'], ['A']);
});

/**
 * In sorted order, since the first test compares the whole list: `-` sorts before `/`.
 */
const keptWork = ['lastSignedInUser', 'questionnaires-unreadable/ana/report-1/2026', 'questionnaires/ana/report-1'];

test('a logout reaches the server without the person waiting for it, and leaves only work that was not sent', async () => {
  const logout = jest.spyOn(authApiRepository, 'logout').mockRejectedValue(new Error('NETWORK_ERROR'));
  await logoutUserUsecase.execute();
  // `execute` has to read the token before `clearAuth` sets it to null, or the server would not be
  // called.
  expect(logout).toHaveBeenCalledWith('token');
  expect(firebaseRepository.signOut).toHaveBeenCalled();
  expect(authStateRepository.getAccessToken()).toBeNull();
  expect([rootStateStore.get(search), queryClient.getQueryData(['sites'])]).toEqual(['', undefined]);
  expect(storage.keys().sort()).toEqual(keptWork);
});

test('the next person who signs in keeps only their own session', () => {
  forgetPersonalData({ keepSession: true });
  // The entry is removed with the rest and written again by `storeAgain` from the value in memory,
  // as JSON, hence the inner quotes.
  expect(storage.getString('cell.userId')).toBe('"ana"');
  expect(storage.getString('schedules')).toBeUndefined();
  expect(storage.keys()).toEqual(expect.arrayContaining(keptWork));
});
