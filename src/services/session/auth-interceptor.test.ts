import { createStore } from 'jotai';

import { type ApiRequest, type ApiResponse, type HttpClient } from '@/services/api/http-client';

import { AuthInterceptor } from './auth-interceptor';
import { AuthStateRepository } from './auth-state';

jest.mock('@/platform/secure-store');

const getClientStatus = jest.fn();
const renewToken = jest.fn();
const send = jest.fn();

let session: AuthStateRepository;
let prepare: (request: ApiRequest) => Promise<void>;
let handle: (response: ApiResponse) => Promise<void>;

beforeEach(() => {
  jest.useFakeTimers();
  getClientStatus.mockReset().mockReturnValue('allowed');
  renewToken.mockReset();
  send.mockReset().mockImplementation(async (config) => ({ ok: true, status: 200, config, data: {} }));
  session = new AuthStateRepository(createStore());
  session.setAccessToken('old');
  const client = {
    addRequestStep: (step: typeof prepare) => (prepare = step),
    addResponseStep: (step: typeof handle) => (handle = step),
  };
  new AuthInterceptor({ renewToken }, { send }, { getClientStatus }, session).attachTo(client as unknown as HttpClient);
});

async function prepared(url: string, signal?: AbortSignal) {
  const request = { url, signal, headers: {} } as ApiRequest;
  await prepare(request);
  return request;
}

const answer = (status: number | null, config: ApiRequest, problem = 'CLIENT_ERROR', data: unknown = null) =>
  ({ ok: false, status, config, problem, data }) as ApiResponse;

test('a request waits while a session is renewed, and carries the token of that time', async () => {
  getClientStatus.mockReturnValue('maintenance');
  const held = prepared('/v1.0/sites');
  const open = await prepared('/v1.0/users/v2/login');
  expect(open.headers).not.toHaveProperty('Authorization');
  await jest.advanceTimersByTimeAsync(5000);
  session.setAccessToken('new');
  getClientStatus.mockReturnValue('allowed');
  await jest.advanceTimersByTimeAsync(100);
  expect((await held).headers).toMatchObject({ Authorization: 'new' });

  getClientStatus.mockReturnValue('offline');
  const tooLong = expect(prepared('/v1.0/sites')).rejects.toThrow('Client unblock timeout');
  await jest.advanceTimersByTimeAsync(10_000);
  await tooLong;
});

test('requests that are refused together have the token renewed once, and each is sent again as it was', async () => {
  const requests = await Promise.all(['a', 'b', 'c'].map((id) => prepared(`/v1.0/sites/${id}`)));
  const late = answer(401, await prepared('/v1.0/sites/late'));
  renewToken.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    session.setAccessToken('new');
    return { newToken: 'new', expirationAt: new Date() };
  });
  const results = requests.map((request) => answer(401, request));
  const handled = Promise.all(results.map(handle));
  await jest.advanceTimersByTimeAsync(500);
  await handled;
  await handle(late);
  expect(renewToken).toHaveBeenCalledTimes(1);
  expect(results.map(({ status }) => status)).toEqual([200, 200, 200]);
  const sentAgain = send.mock.calls.map(([config]) => `${config.url} ${config.headers.Authorization}`);
  expect(sentAgain.sort()).toEqual(['a', 'b', 'c', 'late'].map((id) => `/v1.0/sites/${id} new`));
});

test('a slow renewal fails the request that began it, not the one that joined', async () => {
  renewToken.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 12_000));
    return { newToken: 'new' };
  });
  const [first, second] = [await prepared('/v1.0/a'), await prepared('/v1.0/b')];
  const begun = expect(handle(answer(401, first))).rejects.toThrow('Token renewal failed: Token refresh timed out');
  const joined = answer(401, second);
  const handled = handle(joined);
  await jest.advanceTimersByTimeAsync(12_000);
  await begun;
  await handled;
  expect(joined.status).toBe(200);
});

test.each([
  ['/v1.0/sites', 404, 'CLIENT_ERROR', null, undefined],
  ['/v1.0/users/v2/login', 401, 'CLIENT_ERROR', null, undefined],
  ['/v1.0/sites', 503, 'SERVER_ERROR', { message: 'Closed until noon' }, 'Closed until noon'],
  ['/v1.0/sites', 502, 'SERVER_ERROR', '<html>', 'Server error: 502'],
  ['/v1.0/sites', null, 'TIMEOUT_ERROR', null, 'Request timed out: Please try again'],
])('%s answered %s: %s', async (url, status, problem, data, failure) => {
  const handled = handle(answer(status, await prepared(url), problem, data)).then(
    () => undefined,
    (error: Error) => error.message,
  );
  expect(await handled).toBe(failure);
  expect(renewToken).not.toHaveBeenCalled();
});

test("a request ends with the session, and with its caller's own signal", async () => {
  const own = new AbortController();
  const one = await prepared('/v1.0/a', own.signal);
  const other = await prepared('/v1.0/b', new AbortController().signal);
  own.abort();
  expect([one.signal?.aborted, other.signal?.aborted]).toEqual([true, false]);
  session.clearAuth();
  expect(other.signal?.aborted).toBe(true);
});
