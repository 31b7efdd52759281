import { initializeApp } from 'firebase/app';
import { type Auth, type UserCredential } from 'firebase/auth';
import { type Database } from 'firebase/database';
import { type FirebaseStorage } from 'firebase/storage';

import { isEmailAddress } from '@/domain/email-address';
import { envConfig } from '@/services/env-config';

import { securePersistence } from './secure-persistence';

const { apiKey, projectId, realtimeDbUrl, emulatorUrl } = envConfig.firebase;

/** Does the work at the first call. After a failure the next call tries again. */
function once<Result>(work: () => Promise<Result>): () => Promise<Result> {
  let result: Promise<Result> | undefined;
  return () => {
    result ??= work().catch((error: unknown) => {
      result = undefined;
      throw error;
    });
    return result;
  };
}

/**
 * The parts of Firebase, each loaded when it is first asked for. Whoever uses one takes its functions the same way:
 * `const { onValue, ref } = await import('firebase/database')`.
 */
export class FirebaseRepository {
  readonly firebase = initializeApp({ apiKey, projectId });

  readonly getAuth = once(async (): Promise<Auth> => {
    const { connectAuthEmulator, initializeAuth } = await import('firebase/auth');
    const auth = initializeAuth(this.firebase, { persistence: securePersistence });
    if (emulatorUrl) connectAuthEmulator(auth, emulatorUrl, { disableWarnings: true });
    return auth;
  });

  readonly getStorage = once(async (): Promise<FirebaseStorage> => {
    await this.storedUserIsThere();
    const { connectStorageEmulator, getStorage } = await import('firebase/storage');
    // Its client reads the text of an answer 401, which phones' requests lack: the upload would wait for ever.
    if (!('statusText' in XMLHttpRequest.prototype)) Object.assign(XMLHttpRequest.prototype, { statusText: '' });
    const storage = getStorage(this.firebase, envConfig.storageBucket);
    if (emulatorUrl) {
      const { hostname, port } = new URL(emulatorUrl);
      connectStorageEmulator(storage, hostname, Number(port || 80));
    }
    return storage;
  });

  getDatabase(): Promise<Database> {
    return this.getDatabaseByValue(realtimeDbUrl);
  }

  async getDatabaseByValue(address: string): Promise<Database> {
    await this.storedUserIsThere();
    const { getDatabase } = await import('firebase/database');
    return getDatabase(this.firebase, address);
  }

  /** Takes an e-mail address or a user name. */
  async signIn(identifier: string, password: string): Promise<UserCredential> {
    const email = isEmailAddress(identifier) ? identifier : `${identifier.toLowerCase()}@${envConfig.userNameDomain}`;
    const auth = await this.getAuth();
    const { signInWithEmailAndPassword } = await import('firebase/auth');
    return signInWithEmailAndPassword(auth, email, password);
  }

  async signOut(): Promise<void> {
    const auth = await this.getAuth();
    await auth.signOut();
  }

  /** A listener that starts without the user is refused for good. */
  private async storedUserIsThere() {
    const auth = await this.getAuth();
    await auth.authStateReady();
  }
}

export const firebaseRepository = new FirebaseRepository();
