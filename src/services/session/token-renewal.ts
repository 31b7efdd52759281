import { tabTurn } from '@/platform/tab-turn';
import { bodyOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { isSilence, NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { SessionExpiredError } from '@/services/api/session-expired-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';

import { authApiRepository, type RefreshedToken } from './auth-api';
import { type AuthStateRepository, authStateRepository } from './auth-state';
import { showLoggedOutDialogAtom } from './session-dialogs';
import { getTokenExpirationAt } from './token-expiry';

const RETRY_ATTEMPTS = 3;
/** Milliseconds before the next attempt, by the index of the one that failed; the last one also for all later ones. */
const RETRY_DELAYS = [1_000, 2_000, 4_000];
/** A token is renewed this long before it expires. */
export const RENEWAL_BUFFER_MS = 300_000;
/** However short a token lives, the timer leaves this long between two renewals. */
const PAUSE_MS = 60_000;
/** Timers overflow after 24 days. A longer wait is armed anew after this. */
const LONGEST_TIMER_MS = 24 * 3600 * 1000;

const NO_TOKEN_PROVIDED = 'No current token provided for renewal.';
const TOKEN_REFRESH_FAILED = 'Token refresh failed: received null or undefined access token from server';

export type TokenRenewalResult = { newToken: string; expirationAt: Date };

/** Nothing else that the server answers, or doesn't, ends a session: it may only be in trouble. */
export const isRefusal = (error: unknown) =>
  error instanceof RefusalError && (error.status === 401 || error.status === 403);

type OnRenew = (renewed: TokenRenewalResult) => void;

/** Why an attempt failed, and the reply if there was one. */
type FailedAttempt = { error: Error; reply?: ApiResponse };

/** Exchanges the access token for a new one before it expires, one renewal at a time. */
export class RenewTokenUseCase {
  private readonly authApi;
  private readonly authState;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private running: Promise<TokenRenewalResult> | undefined;
  private lastStart = -Infinity;

  constructor({ authApi = authApiRepository, authState = authStateRepository } = {}) {
    this.authApi = authApi;
    this.authState = authState;
  }

  /** Whoever asks while a renewal runs gets the result of that one. */
  execute({ currentToken, onRenew }: { currentToken: string | null; onRenew?: OnRenew }): Promise<TokenRenewalResult> {
    if (this.running) {
      observabilitySentry.logEvent('token_renewal_already_in_progress', { hasCurrentToken: !!currentToken });
      return this.running;
    }
    observabilitySentry.logEvent('token_renewal_execute_start', { hasCurrentToken: !!currentToken });
    this.lastStart = Date.now();
    const renewal = this.performRenewal(currentToken, onRenew);
    this.running = renewal;
    const forget = () => {
      if (this.running === renewal) this.running = undefined;
    };
    renewal.then(forget, forget);
    return renewal;
  }

  /** Arms the timer for a token's expiry in place of the earlier one. What is due already is renewed at once. */
  async scheduleNextRenewal({ expirationAt, onRenew }: { expirationAt: Date; onRenew?: OnRenew }): Promise<void> {
    this.cancelTimer();
    const now = Date.now();
    const untilDue = expirationAt.getTime() - now - RENEWAL_BUFFER_MS;
    const wait = Math.max(untilDue, this.lastStart + PAUSE_MS - now);
    observabilitySentry.logEvent('token_renewal_schedule_next', {
      expirationAt,
      timeUntilRenewalMs: untilDue,
      willSchedule: wait > 0,
    });
    if (wait > 0) {
      const again = () => {
        observabilitySentry.logEvent('token_renewal_scheduled_trigger', {
          authStatus: this.authState.getStatus(),
          hasCurrentToken: !!this.authState.getAccessToken(),
        });
        this.scheduleNextRenewal({ expirationAt, onRenew }).catch(() => undefined);
      };
      this.timer = setTimeout(again, Math.min(wait, LONGEST_TIMER_MS));
      return;
    }
    const currentToken = this.authState.getAccessToken();
    if (!currentToken || this.authState.getStatus() !== 'authenticated') return;
    observabilitySentry.logEvent('token_renewal_immediate_execution', {
      reason: 'token_already_expired_or_expiring_soon',
    });
    try {
      await this.execute({ currentToken, onRenew });
    } catch (error) {
      observabilitySentry.logError(error, { error_type: 'scheduled_token_renewal_failed' });
      throw error;
    }
  }

  /** Resolves when no renewal runs, however it ended. */
  async settled(): Promise<void> {
    await this.running?.catch(() => undefined);
  }

  cancelTimer() {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  /** For the end of a session: a renewal that runs goes on, but the next session doesn't join it. */
  cleanup() {
    this.cancelTimer();
    this.running = undefined;
    this.lastStart = -Infinity;
  }

  private async performRenewal(currentToken: string | null, onRenew?: OnRenew): Promise<TokenRenewalResult> {
    const session = this.authState.getAbortSignal();
    this.authState.setStatus('initializing');
    const userID = this.authState.getUserId();
    if (!userID) {
      observabilitySentry.logEvent('token_renewal_no_userid', { hasCurrentToken: !!currentToken }, 'error');
      this.authState.clearAuth();
      throw new SessionExpiredError();
    }
    if (!currentToken) {
      observabilitySentry.logEvent('token_renewal_no_current_token', { userId: userID }, 'error');
      this.authState.clearAuth();
      throw new Error(NO_TOKEN_PROVIDED);
    }

    observabilitySentry.logEvent('token_renewal_attempt_start', { userId: userID, hasCurrentToken: !!currentToken });
    let failure: FailedAttempt = { error: new Error(TOKEN_REFRESH_FAILED) };
    for (let index = 0; index < RETRY_ATTEMPTS; index += 1) {
      const attempt = index + 1;
      observabilitySentry.logEvent('token_renewal_api_call', { attempt, userId: userID });
      const outcome = await this.attempt({ accessToken: currentToken, userID });
      stopWhenOver(session);
      if ('newToken' in outcome) {
        this.authState.setAccessToken(outcome.newToken);
        this.authState.setExpiredAt(outcome.expirationAt);
        onRenew?.(outcome);
        this.authState.setStatus('authenticated');
        observabilitySentry.logEvent('token_renewal_success', {
          attempt,
          userId: userID,
          expirationAt: outcome.expirationAt,
        });
        return outcome;
      }
      failure = outcome;
      const { error, reply: { status, problem } = {} } = failure;
      observabilitySentry.logEvent(
        'token_renewal_api_failed',
        { attempt, status, problem, errorMessage: error.message },
        'warning',
      );
      if (isRefusal(error)) {
        observabilitySentry.logEvent('token_renewal_auth_error_no_retry', { attempt, status }, 'error');
        break;
      }
      // All other requests wait meanwhile.
      if (isSilence(error)) break;
      if (attempt < RETRY_ATTEMPTS) {
        const delayMs = this.getRetryDelay(index);
        observabilitySentry.logEvent('token_renewal_retry_delay', { attempt, delayMs });
        await new Promise((resolve) => setTimeout(resolve, delayMs));
        stopWhenOver(session);
      }
    }

    const { error, reply } = failure;
    if (!(error instanceof NoAnswerError)) {
      observabilitySentry.logError(error, {
        error_type: 'token_renewal_failed_all_attempts',
        userId: userID,
        finalStatus: reply?.status,
      });
    }
    if (!isRefusal(error)) {
      this.authState.setStatus('authenticated');
      throw error;
    }
    endRefusedSession(this.authState);
    throw new SessionExpiredError();
  }

  private async attempt(credentials: {
    accessToken: string;
    userID: string;
  }): Promise<TokenRenewalResult | FailedAttempt> {
    let reply;
    try {
      reply = await this.authApi.refreshToken(credentials);
    } catch (error) {
      observabilitySentry.logError(error, { error_type: 'token_renewal_unexpected_error' });
      return { error: new NoAnswerError(null) };
    }
    try {
      bodyOf(reply);
    } catch (error) {
      return { error: error as Error, reply };
    }
    if (!this.validateTokenResponse(reply)) return { error: new Error(TOKEN_REFRESH_FAILED), reply };
    const { accessToken, expiresIn } = reply.data.data;
    return { newToken: accessToken, expirationAt: getTokenExpirationAt(expiresIn) };
  }

  getRetryDelay(index: number): number {
    return RETRY_DELAYS[index] ?? RETRY_DELAYS.at(-1)!;
  }

  validateTokenResponse(
    reply: ApiResponse<RefreshedToken>,
  ): reply is ApiResponse<RefreshedToken> & { data: { data: { accessToken: string } & RefreshedToken } } {
    const token = reply.data?.data?.accessToken;
    return typeof token === 'string' && token !== '';
  }
}

/** What a closed session left running must neither revive it nor touch the next one. */
export function stopWhenOver(session: AbortSignal): void {
  if (session.aborted) throw new NoAnswerError('CANCEL_ERROR');
}

/** The person is told, or they would find the login screen and not know why. */
export function endRefusedSession(session: Pick<AuthStateRepository, 'clearAuth'>): void {
  session.clearAuth();
  rootStateStore.set(showLoggedOutDialogAtom, true);
}

export const renewTokenUseCase = new RenewTokenUseCase();

// The next tab would go on with a token that the server has just replaced.
tabTurn.beforeEnd(() => renewTokenUseCase.settled());

/** The way in for requests that were refused for their token. */
export class TokenRenewalService {
  constructor(private readonly renewal = renewTokenUseCase) {}

  async renewToken(currentToken: string | null): Promise<TokenRenewalResult> {
    observabilitySentry.logEvent('token_renewal_service_start', { hasCurrentToken: !!currentToken });
    try {
      const renewed = await this.renewal.execute({ currentToken });
      observabilitySentry.logEvent('token_renewal_service_success', {
        hasNewToken: !!renewed.newToken,
        expirationAt: renewed.expirationAt,
      });
      return renewed;
    } catch (error) {
      observabilitySentry.logError(error, { error_type: 'token_renewal_service_failed' });
      throw error;
    }
  }
}

export const tokenRenewalService = new TokenRenewalService();
