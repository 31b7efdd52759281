import apiClient from '@/services/api/api-client';
import { failureText } from '@/services/api/envelope';
import { isWithoutAnswer, NoAnswerError } from '@/services/api/no-answer-error';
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
import { RENEWAL_BUFFER_MS, renewTokenUseCase, stopWhenOver } from './token-renewal';

type StartResult = { isAuthenticated: false } | { isAuthenticated: true; userData: { userId: string } };

class RefusedRequestError extends Error {
  constructor(
    readonly status: number | undefined,
    reason: string | undefined,
  ) {
    super(reason ?? `Server error: ${status}`);
  }
}

/** Decides at the start of the app whether the stored session is still good. */
export class InitializeAuthUseCase {
  private isInitializing = false;
  /** A session that began without an answer of the server. It is checked as soon as there is one. */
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
    const result: StartResult = { isAuthenticated: true, userData: { userId } };
    if (connectivityStateRepository.getEnabledOfflineMode()) {
      this.unchecked = signal;
      this.session.setStatus('authenticated');
      return result;
    }
    try {
      await this.check(signal);
      return result;
    } catch (error) {
      if (signal.aborted) return { isAuthenticated: false };
      if (error instanceof NoAnswerError) {
        this.unchecked = signal;
        this.session.setStatus('authenticated');
        return result;
      }
      observabilitySentry.logError(error, { error_type: 'start_session_failed' });
      this.session.setStatus('error');
      this.session.clearAuth();
      return { isAuthenticated: false };
    }
  }

  /** To be called whenever the server may have become reachable. */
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
      if (error instanceof RefusedRequestError && (error.status === 401 || error.status === 403)) {
        this.session.clearAuth();
      }
    }
  }

  /** Fails with a `NoAnswerError` when the server couldn't be asked. */
  private async check(signal: AbortSignal) {
    this.isInitializing = true;
    try {
      if (this.isExpiringSoon()) {
        this.session.setStatus('tokenExpired');
        await renewTokenUseCase.execute({ currentToken: this.session.getAccessToken() });
        stopWhenOver(signal);
      }
      // Screens work with what the phone holds, and ask for more, while the server is asked about the person.
      this.session.setStatus('authenticated');
      await Promise.all([this.fetchUserData(signal), this.setupFirebase(signal)]);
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
    const headers = { Authorization: this.session.getAccessToken()! };
    const reply = await this.api.clientWithoutTransforms.get<Data>(path, undefined, { headers });
    if (isWithoutAnswer(reply)) throw new NoAnswerError(reply.problem);
    if (!reply.ok || !reply.data?.data) throw new RefusedRequestError(reply.status, failureText(reply.data));
    return reply.data.data;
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
