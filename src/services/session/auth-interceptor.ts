import { failureText } from '@/services/api/envelope';
import { type ApiRequest, type ApiResponse, type HttpClient } from '@/services/api/http-client';
import { type HttpClientStatusService } from '@/services/api/http-client-status';
import { HeldRequestError, isWithoutAnswer, NoAnswerError } from '@/services/api/no-answer-error';
import { within } from '@/services/api/patience';
import { newRequestID } from '@/services/api/request-id';
import { ServerError } from '@/services/api/server-error';
import { SessionExpiredError } from '@/services/api/session-expired-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { traced } from '@/services/error-reports/traced';

import { authStateRepository } from './auth-state';
import { renewalSteps } from './renewal-steps';
import { type TokenRenewalService } from './token-renewal';

/** Paths with one of these in them need no session. */
const PUBLIC_ENDPOINTS = [
  '/login',
  '/register',
  '/refresh-token',
  '/public',
  '/reset-password',
  '/activate-user',
  '/health',
  '/version',
];
/** Milliseconds that the request which starts a renewal waits for it. */
const REFRESH_TIMEOUT = 10_000;
const LONGEST_HOLD = 10_000;
const GATE_INTERVAL = 100;

/** Runs around every request of the main client: holds it, signs it, renews its token and maps its failures. */
export class AuthInterceptor {
  private refreshInFlight: Promise<string> | undefined;

  constructor(
    private readonly tokenRenewalService: Pick<TokenRenewalService, 'renewToken'>,
    private readonly clientWithoutTransforms: Pick<HttpClient, 'send'>,
    private readonly statusService: Pick<HttpClientStatusService, 'getClientStatus'>,
    private readonly session = authStateRepository,
  ) {}

  attachTo(client: HttpClient) {
    client.addRequestStep((request) => this.prepareRequest(request));
    client.addResponseStep((response) => this.handleResponse(response));
  }

  isPublicEndpoint(url: string | undefined): boolean {
    return url !== undefined && PUBLIC_ENDPOINTS.some((part) => url.includes(part));
  }

  private async prepareRequest(request: ApiRequest) {
    const { url } = request;
    const headers = (request.headers ??= {});
    headers['X-Request-ID'] ??= newRequestID();
    headers['X-Auth-Timestamp'] = String(Date.now());
    request.signal = eitherSignal(this.session.getAbortSignal(), request.signal as AbortSignal | undefined);
    if (this.isPublicEndpoint(url)) return;

    const status = this.statusService.getClientStatus();
    if (status === 'unauthenticated') return;
    if (status === 'offline' || status === 'maintenance') {
      observabilitySentry.logEvent('auth_interceptor_client_blocked', { url, status });
      await this.waitForClientUnblock();
    }
    const token = this.session.getAccessToken();
    if (token) headers.Authorization = token;
  }

  private async waitForClientUnblock() {
    // Counted, so that the time in which a phone sleeps is none.
    for (let waited = 0; waited < LONGEST_HOLD; waited += GATE_INTERVAL) {
      if (['allowed', 'tokenExpired'].includes(this.statusService.getClientStatus())) return;
      await new Promise((resolve) => setTimeout(resolve, GATE_INTERVAL));
    }
    throw new HeldRequestError();
  }

  private async handleResponse(response: ApiResponse) {
    if (response.ok || this.isPublicEndpoint(response.config?.url)) return;
    if (response.status === 401) {
      await this.handleUnauthorizedResponse(response);
    } else {
      this.handleErrorResponse(response);
    }
  }

  /** Gives the caller the outcome of the same request with a new token. */
  private async handleUnauthorizedResponse(response: ApiResponse) {
    const { config, status } = response;
    const url = config?.url;
    observabilitySentry.logEvent('auth_interceptor_401_detected', { url, status });
    const tags = { url: url ?? 'unknown', original_status: String(status) };
    await traced({ ...renewalSteps.handleRefusal, tags }, async (trace) => {
      const currentToken = this.session.getAccessToken();
      if (!currentToken) {
        return trace.step(renewalSteps.missToken, () => {
          const reason = 'unauthenticated_request';
          observabilitySentry.logEvent('auth_interceptor_no_token_expected', { url, status, reason });
          throw response;
        });
      }
      try {
        // Another request may have had the token renewed while this one was under way.
        const isOldToken = config?.headers?.Authorization !== currentToken;
        const token = isOldToken
          ? currentToken
          : await trace.step(renewalSteps.getValidToken, () => this.ensureValidToken(currentToken));
        if (!config) {
          observabilitySentry.logEvent('auth_interceptor_missing_config', { url }, 'error');
          throw new Error('Cannot retry request: response config is missing');
        }
        config.headers!.Authorization = token;
        const replay = await trace.step(renewalSteps.retry, async (retry) => {
          const result = await this.clientWithoutTransforms.send(config);
          retry.note('retry_result', { status: result.status, ok: result.ok });
          return result;
        });
        Object.assign(response, replay);
        observabilitySentry.logEvent('auth_interceptor_token_renewal_success', { url, retryStatus: replay.status });
      } catch (error) {
        observabilitySentry.logError(error, {
          error_type: 'auth_interceptor_token_renewal_failed',
          url,
          original_status: status,
        });
        const reason = error instanceof Error && error.message ? error.message : 'Unknown error';
        throw new Error(`Token renewal failed: ${reason}`, { cause: error });
      }
    });
  }

  /** The request that starts the renewal waits for it only so long; those that join it, until it ends. */
  private ensureValidToken(currentToken: string): Promise<string> {
    const running = this.refreshInFlight;
    const tags = { has_refresh_in_flight: String(running !== undefined) };
    return traced({ ...renewalSteps.ensureValidToken, tags }, (trace) => {
      if (running) {
        observabilitySentry.logEvent('auth_interceptor_waiting_for_refresh', {
          message: 'Another token renewal is in progress, waiting...',
        });
        return trace.step(renewalSteps.join, () => running);
      }
      observabilitySentry.logEvent('auth_interceptor_starting_refresh', { message: 'Starting token renewal' });
      const renewal = this.performTokenRenewal(currentToken);
      this.refreshInFlight = renewal;
      const forget = () => {
        if (this.refreshInFlight === renewal) this.refreshInFlight = undefined;
      };
      renewal.then(forget, forget);
      return trace.step(renewalSteps.begin, () => within(REFRESH_TIMEOUT, renewal, 'Token refresh timed out'));
    });
  }

  private performTokenRenewal(currentToken: string): Promise<string> {
    const expiry = this.session.getExpiredAt();
    const authStatus = this.session.getStatus();
    const hasUserId = !!this.session.getUserId();
    const tokenExpiryTime = expiry ?? 'no_expiry_set';
    const isTokenExpired = expiry ? expiry.getTime() < Date.now() : 'no_expiry_set';
    const state = { authStatus, hasUserId, tokenExpiryTime, isTokenExpired };
    observabilitySentry.logEvent('auth_interceptor_renewal_attempt', state);
    return traced({ ...renewalSteps.renew, data: state }, async (trace) => {
      try {
        const renewed = await trace.step(renewalSteps.callService, () =>
          this.tokenRenewalService.renewToken(currentToken),
        );
        return renewed.newToken;
      } catch (error) {
        const failureReason = error instanceof SessionExpiredError ? 'session_expired' : 'unknown';
        observabilitySentry.logEvent('auth_interceptor_token_renewal_error', {
          error: error instanceof Error ? error.message : undefined,
          failureReason,
        });
        throw error;
      }
    });
  }

  /** Only a refusal (4xx) comes back to the caller as a result. */
  private handleErrorResponse(response: ApiResponse) {
    const { status, problem, data, config } = response;
    const url = config?.url;
    const reason = failureText(data);
    if (isWithoutAnswer(response)) {
      const error = new NoAnswerError(problem);
      observabilitySentry.logEvent('api_network_error', { url, problem, message: error.message });
      throw error;
    }
    if (status! < 400 || status! > 499) {
      const error = new ServerError(status, reason);
      observabilitySentry.logEvent('api_server_error', { url, status, message: error.message }, 'error');
      throw error;
    }
    // The server's reason is for the person: it may name others.
    observabilitySentry.logEvent('api_client_error', { url, status }, 'warning');
  }
}

/** Fires when one of both does. Phones have no `AbortSignal.any`. */
function eitherSignal(session: AbortSignal, own: AbortSignal | undefined): AbortSignal {
  if (!own) return session;
  const either = new AbortController();
  const abort = () => either.abort();
  if (session.aborted || own.aborted) abort();
  session.addEventListener('abort', abort);
  own.addEventListener('abort', abort);
  return either.signal;
}
