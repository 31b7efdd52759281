import { bodyOf, dataOf } from './data-of';
import { type ApiResponse } from './http-client';
import { NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';
import { ServerError } from './server-error';

const reply = (status: number | undefined, problem: string | null, data?: unknown) =>
  ({ ok: problem === null, status, problem, data }) as ApiResponse<string>;
const page = '<html>Sign in to this network</html>';

function failureOf(...call: Parameters<typeof dataOf>): RefusalError {
  try {
    dataOf(...call);
  } catch (error) {
    return error as RefusalError;
  }
  throw new Error('It is an answer');
}

test.each([
  [200, null, { data: 'yes' }, 'yes'],
  [200, null, {}, undefined],
  [204, null, '', undefined],
])('%s, %s, %j gives %s', (status, problem, body, data) => expect(dataOf(reply(status, problem, body))).toBe(data));

test('a reply without the usual envelope is given whole', () => {
  expect(bodyOf(reply(200, null, ['a', 'b']))).toEqual(['a', 'b']);
});

test.each([
  ['a refusal', 403, 'CLIENT_ERROR', { error: 'Not yours' }, RefusalError, 'Not yours', true],
  ['a refusal without a reason', 403, 'CLIENT_ERROR', {}, RefusalError, 'CLIENT_ERROR', false],
  ['a refusal by its status', 403, 'CLIENT_ERROR', { message: 'Forbidden' }, RefusalError, 'Forbidden', false],
  ['too many requests', 429, 'CLIENT_ERROR', { message: 'Slow down' }, ServerError, 'Slow down', true],
  ['a request that took too long', 408, 'CLIENT_ERROR', null, ServerError, 'Server error: 408', false],
  ['trouble of the server', 502, 'SERVER_ERROR', page, ServerError, 'Server error: 502', false],
  ['no network', undefined, 'NETWORK_ERROR', null, NoAnswerError, 'Network error', undefined],
  ['a page of the network', 200, null, page, NoAnswerError, 'Unable to connect', undefined],
  ['an empty success', 200, null, '', NoAnswerError, 'Unable to connect', undefined],
  ['a proxy that takes no such body', 413, 'CLIENT_ERROR', page, RefusalError, 'CLIENT_ERROR', false],
  ['a page of a proxy that refuses', 403, 'CLIENT_ERROR', page, NoAnswerError, 'Unable to connect', undefined],
])('%s throws', (_, status, problem, body, kind, message, isExplained) => {
  const failure = failureOf(reply(status, problem, body));
  expect(failure).toBeInstanceOf(kind);
  expect(failure.message).toContain(message);
  expect(failure.isExplained).toBe(isExplained);
});

test('people read what the caller says of a refusal without a reason, unless it ends with a code', () => {
  const refused = reply(400, 'CLIENT_ERROR');
  expect(failureOf(refused, 'No survey').isExplained).toBe(true);
  expect(failureOf(refused, 'No survey: CLIENT_ERROR').isExplained).toBe(false);
});
