import { signInWithEmailAndPassword } from 'firebase/auth';

import { envConfig } from '@/services/env-config';

import { firebaseRepository } from './firebase-repository';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));
jest.mock('firebase/app', () => ({ initializeApp: jest.fn() }));
jest.mock('firebase/auth', () => ({ initializeAuth: jest.fn(), signInWithEmailAndPassword: jest.fn() }));

test.each([
  ['Auditor.One', `auditor.one@${envConfig.userNameDomain}`],
  ['Ana.K@Demo.test', 'Ana.K@Demo.test'],
])('%s signs in as %s', async (identifier, email) => {
  await firebaseRepository.signIn(identifier, 'password');
  expect(jest.mocked(signInWithEmailAndPassword).mock.lastCall?.slice(1)).toEqual([email, 'password']);
});
