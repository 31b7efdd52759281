import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { firebaseRepository } from '@/services/firebase/firebase-repository';

import { type AuthStateRepository } from './auth-state';

/**
 * After a sign-in to Firebase that outlived its session. Firebase holds whoever came last; that must be the person who
 * is signed in here now, or nobody.
 */
export function alignFirebase(session: Pick<AuthStateRepository, 'getFirebaseCredential'>): void {
  const credential = session.getFirebaseCredential();
  const change: Promise<unknown> = credential
    ? firebaseRepository.signIn(credential.email, credential.password)
    : firebaseRepository.signOut();
  change.catch((error) => observabilitySentry.logError(error));
}
