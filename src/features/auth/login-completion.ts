import { deviceRepository } from '@/services/device/device-info';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';
import { alignFirebase } from '@/services/session/align-firebase';
import { authApiRepository } from '@/services/session/auth-api';
import { authStateRepository } from '@/services/session/auth-state';
import { forgetPersonalData, lastSignedInUser } from '@/services/session/personal-data';
import { stopWhenOver } from '@/services/session/token-renewal';
import { type AuthedUser, type ServerUser } from '@/services/users/authed-user';
import { userQueryKey } from '@/services/users/user-query-key';

import { type AuthenticationResult } from './login-authentication';

export type AcceptedLogin = Pick<AuthenticationResult, 'authToken' | 'expiredAt' | 'user'>;

/** The second step of a login: makes this device the one that holds the account's session, and begins that. */
export class CompleteLoginUseCase {
  private readonly authState;
  private readonly authApi;
  private readonly queryClient;

  constructor({
    authStateRepo = authStateRepository,
    authApiRepo = authApiRepository,
    queryClient: cache = queryClient,
  } = {}) {
    this.authState = authStateRepo;
    this.authApi = authApiRepo;
    this.queryClient = cache;
  }

  execute = async (login: AcceptedLogin): Promise<true> => {
    const session = this.authState.getAbortSignal();
    try {
      if (!login.user?.userID) throw new Error('User data is required');
      observabilitySentry.trackUserInfo(login.user);

      const register = async () => {
        await this.registerDevice(login.authToken);
        stopWhenOver(session);
        this.initializeAuth(login);
      };
      // Both have to end before a failure clears the session: neither may write after that.
      const branches = await Promise.allSettled([register(), this.setupFirebase()]);
      const failed = branches.find((branch) => branch.status === 'rejected');
      if (failed) throw failed.reason;

      const { uuid } = await deviceRepository.getDeviceInfo();
      // Whoever sees that the login is done may load the page anew at once, and that drops what isn't stored yet.
      await this.authState.settled();
      stopWhenOver(session);
      this.updateUserCache(login.user, uuid);
      this.authState.setStatus('authenticated');
      // The record of a login comes without its role, and so without permissions. A fetch that waited for the session
      // brings them as well.
      const queryKey = userQueryKey.GET_USER_BY_ID(login.user.userID);
      void this.queryClient.invalidateQueries({ queryKey }, { cancelRefetch: false });
      return true;
    } catch (error) {
      console.warn('[CompleteLoginUseCase] Error:', error);
      if (!session.aborted) this.authState.clearAuth();
      // Firebase may have let the person in before the other branch failed, or after the session was closed.
      alignFirebase(this.authState);
      throw error;
    }
  };

  async registerDevice(authToken: string): Promise<void> {
    if (!authToken) throw new Error('Auth token is required');
    await this.authApi.registerDeviceRaw(await deviceRepository.getDeviceInfo(), authToken);
  }

  /** Nobody finds what belongs to the person who was signed in on this device before. */
  initializeAuth({ user, ...credentials }: AcceptedLogin): void {
    const lastUser = lastSignedInUser.get();
    if (lastUser && lastUser !== user.userID) forgetPersonalData({ keepSession: true });
    lastSignedInUser.set(user.userID);
    this.storeAuthCredentials(credentials);
  }

  storeAuthCredentials({ authToken, expiredAt }: Omit<AcceptedLogin, 'user'>): void {
    if (Number.isNaN(expiredAt.getTime())) throw new Error('Invalid expiration date');
    this.authState.setAccessToken(authToken);
    this.authState.setExpiredAt(expiredAt);
  }

  async setupFirebase(): Promise<void> {
    const credential = this.authState.getFirebaseCredential();
    if (!credential) throw new Error('Firebase credentials not found');
    await firebaseRepository.signIn(credential.email, credential.password);
  }

  updateUserCache(user: ServerUser, uuid: string): void {
    this.queryClient.setQueryData<AuthedUser>(userQueryKey.GET_USER_BY_ID(user.userID), {
      ...user,
      deviceInfo: { ...user.deviceInfo, uuid },
      loggedDevices: [{ taveloApp: { uuid } }],
    });
  }
}

export const completeLoginUseCase = new CompleteLoginUseCase();
