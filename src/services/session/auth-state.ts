import { secureStore } from '@/platform/secure-store';
import { atomWithPersistedState, storageEntry } from '@/services/stores/persisted-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { atomWithSecureStorage } from '@/services/stores/secure-cell';
import { type CellFormat, storedCell } from '@/services/stores/stored-cell';

export type AuthStatus =
  /** No session. */
  | 'unauthenticated'
  /** A session is being set up or renewed. */
  | 'initializing'
  | 'authenticated'
  /** The last attempt to sign in failed. */
  | 'error'
  /** The stored token is about to expire and is being handed to renewal. */
  | 'tokenExpired';

/** As the person typed them; `email` may be a user name. */
export type FirebaseCredential = { email: string; password: string };

const expiryFormat: CellFormat<Date | null> = {
  parse(text) {
    const instant = new Date(text);
    if (Number.isNaN(instant.getTime())) {
      throw new Error('The stored expiry of the session is no time');
    }
    return instant;
  },
  stringify: (instant) => instant?.toISOString(),
};

export const authState = {
  accessTokenAtom: atomWithSecureStorage<string | null>('accessToken', null),
  refreshTokenAtom: atomWithSecureStorage<string | null>('refreshToken', null),
  firebaseCredentialAtom: atomWithSecureStorage<FirebaseCredential | null>('firebaseCredential', null),
  /** When the access token expires. */
  expiredAtAtom: storedCell<Date | null>(null, storageEntry('authExpiredAt'), expiryFormat),
  status: atomWithPersistedState<AuthStatus>('authStatus', 'unauthenticated'),
  userIdAtom: atomWithPersistedState<string | null>('userId', null),
};

/** What features call these two cells. */
export const authedTokenAtom = authState.accessTokenAtom;
export const authedUserIdAtom = authState.userIdAtom;

/** The session for code outside the screens. */
export class AuthStateRepository {
  private abortController = new AbortController();

  constructor(private readonly store = rootStateStore) {}

  getAccessToken = () => this.store.get(authState.accessTokenAtom);
  setAccessToken = (token: string | null) => this.store.set(authState.accessTokenAtom, token);

  getRefreshToken = () => this.store.get(authState.refreshTokenAtom);
  setRefreshToken = (token: string | null) => this.store.set(authState.refreshTokenAtom, token);

  getExpiredAt = () => this.store.get(authState.expiredAtAtom);
  setExpiredAt = (instant: Date | null) => this.store.set(authState.expiredAtAtom, instant);

  getFirebaseCredential = () => this.store.get(authState.firebaseCredentialAtom);
  setFirebaseCredential = (credential: FirebaseCredential | null) =>
    this.store.set(authState.firebaseCredentialAtom, credential);

  getStatus = () => this.store.get(authState.status);
  setStatus = (status: AuthStatus) => this.store.set(authState.status, status);

  getUserId = () => this.store.get(authState.userIdAtom);
  setUserId = (userId: string | null) => this.store.set(authState.userIdAtom, userId);

  /**
   * Stands for the session: it fires when that ends. Every request carries it, and work that waits for something looks
   * at it before it writes.
   */
  getAbortSignal = () => this.abortController.signal;

  /** Ends all that still runs for an earlier session, so that nothing of it reaches the one that begins. */
  beginSession = () => {
    this.abortController.abort();
    this.abortController = new AbortController();
  };

  /** Resolves when the next start of the app finds the session as it is now. */
  settled = () => secureStore.settled();

  /** After the key-value store was cleared under a session that goes on. */
  storeAgain = () => {
    this.setStatus(this.getStatus());
    this.setExpiredAt(this.getExpiredAt());
    this.setUserId(this.getUserId());
  };

  clearAuth = () => {
    this.beginSession();
    this.setStatus('unauthenticated');
    this.setAccessToken(null);
    this.setRefreshToken(null);
    this.setFirebaseCredential(null);
    this.setExpiredAt(null);
    this.setUserId(null);
  };
}

export const authStateRepository = new AuthStateRepository();

/** The session has no queries of its own. */
export const authQueryKey = {};

/** The sign-in screen follows the two steps of a login through these. */
export const authMutationKey = {
  authenticateUser: ['auth', 'user', 'authenticate'],
  completeLogin: ['auth', 'user', 'complete-login'],
} as const;
