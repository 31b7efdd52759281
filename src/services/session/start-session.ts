import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { firebaseRepository } from '@/services/firebase/firebase-repository';
import { queryClient } from '@/services/query/query-client';
import { type AuthedUser, type UserRole } from '@/services/users/authed-user';
import { userEndpoint, userRolesEndpoint } from '@/services/users/user-endpoint';
import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';

import { alignFirebase } from './align-firebase';
import { authStateRepository } from './auth-state';
import { endRefusedSession, isRefusal, RENEWAL_BUFFER_MS, renewTokenUseCase, stopWhenOver } from './token-renewal';

type StartResult = { isAuthenticated: false } | { isAuthenticated: true; userData: { userId: string } };

/** Decides at the start of the app whether the stored session is still good. */
export class InitializeAuthUseCase {
  private isInitializing = false;
  /** A session that the server hasn't confirmed yet. */
  private unchecked: AbortSignal | undefined;

  constructor(
    private readonly session = authStateRepository,
    private readonly api = apiClient,
  ) {}

  async execute(): Promise<StartResult> {
    if (this.isInitializing) return { isAuthenticated: false };
    this.session.setStatus('initializing');
    const userId = this.session.getUserId();
    if (!this.session.getAccessToken() || !this.session.getExpiredAt() || !userId) {
      this.session.clearAuth();
      return { isAuthenticated: false };
    }
    const signal = this.session.getAbortSignal();
    this.unchecked = signal;
    this.session.setStatus('authenticated');
    await this.finishStart();
    return signal.aborted ? { isAuthenticated: false } : { isAuthenticated: true, userData: { userId } };
  }

  /**
   * To be called whenever the server may have become reachable, or may have got over its troubles. Until it has
   * confirmed or refused the session, the person works on.
   */
  async finishStart(): Promise<void> {
    const signal = this.unchecked;
    if (!signal || this.isInitializing || connectivityStateRepository.getEnabledOfflineMode()) return;
    if (signal.aborted) {
      this.unchecked = undefined;
      return;
    }
    try {
      await this.check(signal);
      this.unchecked = undefined;
    } catch (error) {
      if (signal.aborted || error instanceof NoAnswerError) return;
      observabilitySentry.logError(error, { error_type: 'start_session_failed' });
      if (isRefusal(error)) endRefusedSession(this.session);
    }
  }

  private async check(signal: AbortSignal) {
    this.isInitializing = true;
    try {
      if (this.isExpiringSoon()) {
        this.session.setStatus('tokenExpired');
        await renewTokenUseCase.execute({ currentToken: this.session.getAccessToken() });
        stopWhenOver(signal);
      }
      // Screens work with what the phone holds, and ask for more, while the server is asked about the person.
      await this.fetchUserData(signal);
      // Its scripts don't stand in the way of the first screen's.
      await this.setupFirebase(signal);
      stopWhenOver(signal);
    } finally {
      this.isInitializing = false;
    }
  }

  private isExpiringSoon() {
    return this.session.getExpiredAt()!.getTime() - Date.now() <= RENEWAL_BUFFER_MS;
  }

  private async fetchUserData(signal: AbortSignal) {
    const userID = this.session.getUserId()!;
    const [user, roles] = await Promise.all([
      this.fetch<AuthedUser>(userEndpoint.GET_USER_BY_ID({ id: userID })),
      this.fetch<UserRole[]>(userRolesEndpoint.GET_ALL_USER_ROLES),
    ]);
    stopWhenOver(signal);
    const authedUser = userUsecase.patchUserWithRolePermissions(user, roles);
    observabilitySentry.trackUserInfo(authedUser);
    queryClient.setQueryData(userQueryKey.GET_USER_BY_ID(userID), authedUser);
  }

  private async fetch<Data>(path: string): Promise<Data> {
    const reply = await this.api.client.get<Data>(path);
    const data = dataOf(reply);
    if (!data) throw new ServerError(reply.status, undefined);
    return data;
  }

  private async setupFirebase(signal: AbortSignal) {
    const credential = this.session.getFirebaseCredential();
    if (!credential) throw new Error('Firebase credentials not found');
    try {
      await firebaseRepository.signIn(credential.email, credential.password);
    } catch (error) {
      const { code } = error as { code?: string };
      // Without a network the client itself may not have loaded; that failure has no code.
      const isAnswered = code?.startsWith('auth/') && code !== 'auth/network-request-failed' && code !== 'auth/timeout';
      throw isAnswered ? error : new NoAnswerError('NETWORK_ERROR');
    }
    if (signal.aborted) alignFirebase(this.session);
  }
}

export const initializeAuthUseCase = new InitializeAuthUseCase();
