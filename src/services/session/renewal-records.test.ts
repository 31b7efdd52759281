/*
 * Sends a refused request through the real interceptor, renewal service and use case, and reads
 * what they tell the reporting client. The server's answer to the renewal is played by `post`, the
 * second try of the request by `send`. Each case breaks the path at another point, then compares
 * the last report and looks for one breadcrumb in the trail. Time is faked, so that waits between
 * attempts pass at once.
 */
import { createStore } from 'jotai';

import { reportingClient } from '@/platform/reporting-client';
import apiClient from '@/services/api/api-client';
import { type ApiRequest, type ApiResponse, type HttpClient } from '@/services/api/http-client';

import { AuthApiRepository } from './auth-api';
import { AuthInterceptor } from './auth-interceptor';
import { AuthStateRepository } from './auth-state';
import { RenewTokenUseCase, TokenRenewalService } from './token-renewal';

jest.mock('@/platform/secure-store');

/**
 * Every token here contains `SECRET`, also the refresh token in `renewed`, so one search at the
 * end finds whichever of them leaks into a record.
 */
const TOKEN = 'SECRET-old';
const NEW_TOKEN = 'SECRET-new';

const post = jest.spyOn(apiClient.clientWithoutTransforms, 'post');
const send = jest.fn();
const addBreadcrumb = jest.fn();
const captureException = jest.fn();

let session: AuthStateRepository;
let handle: (response: ApiResponse) => Promise<void>;

beforeEach(() => {
  jest.useFakeTimers();
  for (const mock of [post, send, addBreadcrumb, captureException]) mock.mockReset();
  const client = { addBreadcrumb, captureException, setTag: () => undefined } as never;
  // Runs each reporting action at once on the fake client, so breadcrumbs and reports land in the
  // mocks.
  jest.spyOn(reportingClient, 'use').mockImplementation((action) => action(client));
  session = new AuthStateRepository(createStore());
  session.setAccessToken(TOKEN);
  session.setUserId('ana');
  const authApi = new AuthApiRepository(apiClient, session);
  const service = new TokenRenewalService(new RenewTokenUseCase({ authApi, authState: session }));
  // Stands in for the main client only as far as `attachTo` needs it: the response step that the
  // interceptor registers is caught in `handle`, and a test calls it directly with a refused
  // response.
  const main = {
    addRequestStep: () => undefined,
    addResponseStep: (step: typeof handle) => (handle = step),
  } as unknown as HttpClient;
  new AuthInterceptor(service, { send }, { getClientStatus: () => 'allowed' }, session).attachTo(main);
});

/**
 * The outer `data` is the body of the response, the inner one the payload within it. Any status
 * but 200 counts as a failure.
 */
const replies = (status: number, data: object = {}) =>
  post.mockResolvedValue({
    ok: status === 200,
    status,
    problem: status === 200 ? null : 'SERVER_ERROR',
    data: { data },
  } as never);
const renewed = { accessToken: NEW_TOKEN, refreshToken: 'SECRET', expiresIn: 3600 };

interface Told {
  /** The step that the report names; no report for a request that was sent without a session. */
  step?: string;
  event: string;
  data: object;
}

// The step shows how far the request came: `auth.call_renewal_service` when the renewal itself
// fails, `auth.perform_refresh` when it never settles, `auth.retry_request` when a new token was
// there already.
test.each<[string, () => unknown, Told]>([
  [
    'nobody is signed in',
    () => session.setAccessToken(null),
    { event: 'auth_interceptor_no_token_expected', data: { url: '/v1.0/sites', reason: 'unauthenticated_request' } },
  ],
  [
    'the session has no person',
    () => session.setUserId(null),
    { step: 'auth.call_renewal_service', event: 'token_renewal_no_userid', data: { hasCurrentToken: true } },
  ],
  [
    'the server refuses the renewal',
    () => replies(403),
    {
      step: 'auth.call_renewal_service',
      event: 'token_renewal_auth_error_no_retry',
      data: { attempt: 1, status: 403 },
    },
  ],
  [
    'the server is in trouble',
    () => replies(500),
    { step: 'auth.call_renewal_service', event: 'token_renewal_retry_delay', data: { attempt: 2, delayMs: 2000 } },
  ],
  [
    'the request breaks off inside the app',
    () => post.mockRejectedValue(new TypeError('x is undefined')),
    { step: 'auth.call_renewal_service', event: 'token_renewal_api_failed', data: { attempt: 3 } },
  ],
  [
    'the renewal takes too long',
    () => post.mockReturnValue(new Promise(() => undefined)),
    { step: 'auth.perform_refresh', event: 'token_renewal_api_call', data: { attempt: 1, userId: 'ana' } },
  ],
  [
    'the second try of the request fails',
    () => {
      // The renewal has to succeed first, otherwise `send` would not be reached.
      replies(200, renewed);
      send.mockRejectedValue(new Error('The tab has lost its turn'));
    },
    { step: 'auth.retry_request', event: 'auth_api_refresh_token_saved', data: { refreshTokenUpdated: true } },
  ],
])('what a report says when %s', async (_, prepare, { step, event, data }) => {
  prepare();
  const config = { url: '/v1.0/sites', method: 'GET', headers: { Authorization: TOKEN } } as ApiRequest;
  // A request made with nobody signed in has no token to carry.
  if (!session.getAccessToken()) config.headers = {};
  // The expectation is attached before the clock moves. The promise rejects while the timers run,
  // and without a handler by then it would count as an unhandled rejection.
  const failed = expect(handle({ ok: false, status: 401, problem: 'CLIENT_ERROR', config })).rejects.toBeTruthy();
  // Ten seconds cover the delays between attempts as well as the limit on a renewal that never
  // answers.
  await jest.advanceTimersByTimeAsync(10_000);
  await failed;

  const reports = captureException.mock.calls.map(([, { contexts }]) => contexts.error_details);
  // Without a step this is undefined, which equals `reports.at(-1)` only when there is no report
  // at all.
  const last = step && {
    step,
    error_type: 'auth_interceptor_token_renewal_failed',
    url: '/v1.0/sites',
    original_status: 401,
  };
  expect(reports.at(-1)).toEqual(last);
  // A breadcrumb carries its details as JSON text, so they are parsed before they are compared.
  const trail = addBreadcrumb.mock.calls.map(([{ message, data: told }]) => [message, JSON.parse(told.data)]);
  expect(trail).toContainEqual([event, expect.objectContaining(data)]);
  expect(JSON.stringify([trail, reports])).not.toContain('SECRET');
});
