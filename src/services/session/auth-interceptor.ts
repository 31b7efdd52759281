import { failureText } from '@/services/api/envelope';
import { type ApiRequest, type ApiResponse, type HttpClient } from '@/services/api/http-client';
import { type HttpClientStatusService } from '@/services/api/http-client-status';
import { HeldRequestError, isWithoutAnswer, NoAnswerError } from '@/services/api/no-answer-error';
import { within } from '@/services/api/patience';
import { newRequestID } from '@/services/api/request-id';
import { ServerError } from '@/services/api/server-error';
import { observabilitySentry, type TracedSpan } from '@/services/error-reports/observability-sentry';

import { authStateRepository } from './auth-state';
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
    const end = Date.now() + LONGEST_HOLD;
    while (Date.now() < end) {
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
    const currentToken = this.session.getAccessToken();
    if (!currentToken) {
      observabilitySentry.logEvent('auth_interceptor_no_token_expected', {
        url,
        status,
        reason: 'unauthenticated_request',
      });
      throw response;
    }
    const transaction = observabilitySentry.startTransaction({
      name: 'handleUnauthorizedResponse',
      op: 'auth.handle_401',
      description: 'Handle 401 unauthorized response',
      tags: { url: url ?? 'unknown', original_status: String(status) },
    });
    await traced(transaction, async () => {
      try {
        // Another request may have had the token renewed while this one was under way.
        const isOldToken = config?.headers?.Authorization !== currentToken;
        const token = isOldToken ? currentToken : await this.ensureValidToken(currentToken);
        if (!config) throw new Error('Cannot retry request: response config is missing');
        config.headers!.Authorization = token;
        const retry = { op: 'auth.retry_request', description: 'Retry original request with new token' };
        const replay = await traced(observabilitySentry.startChildSpan(transaction, retry), () =>
          this.clientWithoutTransforms.send(config),
        );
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
    const isJoining = this.refreshInFlight !== undefined;
    const transaction = observabilitySentry.startTransaction({
      name: 'ensureValidToken',
      op: 'auth.token_renewal',
      description: 'Ensure authentication token is valid',
      tags: { has_refresh_in_flight: String(isJoining) },
    });
    if (this.refreshInFlight) {
      observabilitySentry.logEvent('auth_interceptor_waiting_for_refresh', {
        message: 'Another token renewal is in progress, waiting...',
      });
      const renewal = this.refreshInFlight;
      return traced(transaction, () => renewal);
    }
    observabilitySentry.logEvent('auth_interceptor_starting_refresh', { message: 'Starting token renewal' });
    const renewal = this.performTokenRenewal(currentToken);
    this.refreshInFlight = renewal;
    const forget = () => {
      if (this.refreshInFlight === renewal) this.refreshInFlight = undefined;
    };
    renewal.then(forget, forget);
    return traced(transaction, () => within(REFRESH_TIMEOUT, renewal, 'Token refresh timed out'));
  }

  private performTokenRenewal(currentToken: string): Promise<string> {
    const expiry = this.session.getExpiredAt();
    observabilitySentry.logEvent('auth_interceptor_renewal_attempt', {
      authStatus: this.session.getStatus(),
      hasUserId: !!this.session.getUserId(),
      tokenExpiryTime: expiry?.toISOString() ?? 'no_expiry_set',
      isTokenExpired: expiry ? expiry.getTime() < Date.now() : 'no_expiry_set',
    });
    const transaction = observabilitySentry.startTransaction({
      name: 'performTokenRenewal',
      op: 'auth.renew_token',
      description: 'Renew authentication token with backend',
    });
    return traced(transaction, async () => (await this.tokenRenewalService.renewToken(currentToken)).newToken);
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
    observabilitySentry.logEvent(
      'api_client_error',
      { url, status, message: reason ?? `Client error: ${status}` },
      'warning',
    );
  }
}

async function traced<Result>(span: TracedSpan, work: () => Promise<Result>): Promise<Result> {
  try {
    const result = await work();
    observabilitySentry.setSpanSuccess(span);
    return result;
  } catch (error) {
    observabilitySentry.setSpanError(span, error);
    throw error;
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
