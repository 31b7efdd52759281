import apiClient from '@/services/api/api-client';
import { bodyOf, dataOf } from '@/services/api/data-of';
import { failureText } from '@/services/api/envelope';
import { type ApiResponse } from '@/services/api/http-client';
import { isWithoutAnswer, NoAnswerError } from '@/services/api/no-answer-error';
import { type DeviceInfo } from '@/services/device/device-info';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type AuthedUser } from '@/services/users/authed-user';
import { userEndpoint } from '@/services/users/user-endpoint';

import { AuthError, mapBackendMessage } from './auth-error';
import { authStateRepository } from './auth-state';

export const authEndpoint = {
  ACTIVATE_USER: '/v1.0/users/activate-user',
  LOGIN_V2: '/v1.0/users/v2/login',
  LOGOUT: '/v1.0/users/logout',
  REFRESH_TOKEN: '/v1.0/users/refresh-token',
  RESET_PASSWORD: '/v1.0/users/reset-password',
  GET_JWT_FROM_FIREBASE_TOKEN: '/v1.0/auth/retrieve-jwt',
} as const;

/** Milliseconds. Nobody can do anything else until these have been answered. */
export const PATIENCE = { timeout: 15_000 };

/** Everything may be missing: a proxy can answer in the server's place. */
export interface LoginReply {
  data?: { authorization?: string; user?: AuthedUser; expiresIn?: number | string };
}

export interface RefreshedToken {
  accessToken?: string;
  expiresIn?: number | string;
  refreshToken?: string;
}

/** Its text says nothing to people; its `cause` tells of a missing network. */
export class DeviceRegistrationError extends Error {
  override readonly name = 'DeviceRegistrationError';

  constructor(problem: string | null, options: ErrorOptions) {
    super(problem ?? 'Device registration failed', options);
  }
}

function checkRegistration(reply: ApiResponse): void {
  try {
    bodyOf(reply);
  } catch (cause) {
    throw new DeviceRegistrationError(reply.problem, { cause });
  }
}

export class AuthApiRepository {
  constructor(
    private readonly api = apiClient,
    private readonly session = authStateRepository,
  ) {}

  /** Fails with an `AuthError`, whatever went wrong; its `cause` tells of a missing network, or of a server in trouble. */
  async login({ email, password }: { email: string; password: string }): Promise<LoginReply> {
    this.removeAuthHeader();
    const body = { email, password, appVersion: '2.0' };
    const reply = await this.api.client.post<NonNullable<LoginReply['data']>>(authEndpoint.LOGIN_V2, body, PATIENCE);
    try {
      return { data: dataOf(reply) };
    } catch (cause) {
      const message = reply.data?.message || 'Login failed';
      throw new AuthError(mapBackendMessage(message), message, { cause });
    }
  }

  /** On the raw client, because the end of the session cancels all that runs on the main one. */
  async logout(accessToken: string): Promise<void> {
    const headers = { Authorization: accessToken };
    const reply = await this.api.clientWithoutTransforms.post(authEndpoint.LOGOUT, undefined, { headers });
    if (!reply.ok) throw new Error(reply.problem ?? 'Logout failed');
  }

  /** The caller judges the reply; a refusal doesn't throw. */
  async refreshToken(credentials: { accessToken: string; userID: string }): Promise<ApiResponse<RefreshedToken>> {
    const session = this.session.getAbortSignal();
    observabilitySentry.logEvent('auth_api_refresh_token_start', {
      hasAccessToken: !!credentials.accessToken,
      hasUserID: !!credentials.userID,
      endpoint: authEndpoint.REFRESH_TOKEN,
    });
    const reply = await this.api.clientWithoutTransforms.post<RefreshedToken>(authEndpoint.REFRESH_TOKEN, credentials, {
      ...PATIENCE,
      headers: { Authorization: credentials.accessToken },
    });
    const { status, problem, ok, data } = reply;
    const refreshToken = data?.data?.refreshToken;
    if (ok && data?.data) {
      observabilitySentry.logEvent('auth_api_refresh_token_success', {
        hasNewAccessToken: !!data.data.accessToken,
        hasNewRefreshToken: !!refreshToken,
        statusCode: status,
      });
      if (refreshToken && !session.aborted) {
        this.session.setRefreshToken(refreshToken);
        observabilitySentry.logEvent('auth_api_refresh_token_saved', { refreshTokenUpdated: true });
      }
      return reply;
    }
    const failure = {
      statusCode: status,
      problem,
      errorMessage: failureText(data) ?? problem ?? 'Token refresh failed',
      responseOk: ok,
    };
    if (isWithoutAnswer(reply)) {
      observabilitySentry.logEvent('auth_api_refresh_token_network_error', failure, 'warning');
    } else {
      observabilitySentry.logError(new Error('auth_api_refresh_token_api_error'), {
        ...failure,
        isAuthError: status === 401 || status === 403,
        isServerError: (status ?? 0) >= 500,
      });
    }
    return reply;
  }

  /** Makes this device the one that holds the account's session. */
  async registerDevice(device: DeviceInfo): Promise<void> {
    checkRegistration(await this.api.client.post(userEndpoint.UPSERT_LOGGED_DEVICE, device, PATIENCE));
  }

  /** The same with a token that isn't stored yet. */
  async registerDeviceRaw(device: DeviceInfo, accessToken: string): Promise<void> {
    const headers = { Authorization: accessToken };
    checkRegistration(
      await this.api.clientWithoutTransforms.post(userEndpoint.UPSERT_LOGGED_DEVICE, device, { ...PATIENCE, headers }),
    );
  }

  /** A token that the service for gallery downloads accepts. */
  async getJwtToken(): Promise<string> {
    const query = { token: this.session.getAccessToken() };
    const reply = await this.api.client.get<string>(authEndpoint.GET_JWT_FROM_FIREBASE_TOKEN, query);
    if (!reply.ok || !reply.data?.data) {
      const cause = isWithoutAnswer(reply) ? new NoAnswerError(reply.problem) : undefined;
      throw new Error(`Failed to get JWT token: ${reply.data?.message ?? ''}`, { cause });
    }
    return reply.data.data;
  }

  removeAuthHeader() {
    this.api.removeAuthToken();
  }
}

export const authApiRepository = new AuthApiRepository();
