import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';

import { authApiRepository } from './auth-api';

jest.mock('@/platform/secure-store');

const post = jest.spyOn(apiClient.client, 'post');
const login = () => authApiRepository.login({ email: 'ana', password: 'geheim' });

test('what the server sends as null is missing in the record of a login', async () => {
  const user = { userID: 'ana', loggedDevices: null };
  post.mockResolvedValue({ ok: true, problem: null, status: 200, data: { data: { authorization: 'token', user } } });
  expect(await login()).toEqual({ data: { authorization: 'token', user: { userID: 'ana' } } });
});

const page = '<html>Welcome</html>';

test.each([
  ['a wrong password', 400, { message: 'Invalid Password!' }, 'wrong-password', RefusalError],
  ['a server that is too busy', 503, page, 'unknown', ServerError],
  ['the login page of a network', 200, page, 'unknown', NoAnswerError],
])('a login fails with a code and the reason: %s', async (_, status, data, code, reason) => {
  post.mockResolvedValue({
    ok: status === 200,
    problem: status === 200 ? null : 'CLIENT_ERROR',
    status,
    data,
  } as never);
  await expect(login()).rejects.toMatchObject({ code, cause: expect.any(reason) });
});
