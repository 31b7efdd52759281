/*
 * Runs a real server and talks to it over HTTP and web sockets, to check how sessions start,
 * renew, pass to another device and end, and how logins are refused and mailed links work. One
 * server serves the whole file, and a reset before each test undoes what the last one did to
 * shared accounts. A login yields the token that the other helpers send along, and replies are
 * unwrapped with `dataOf` or `messageOf`. Because the server runs in the same process, some tests
 * also spy on its backend to steer time or to see how far a request has come.
 */
import { once } from 'node:events';

import { WebSocket } from 'ws';

import { type RunningServer } from './server';
import { post, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
// Tests here change the password of, lock or take over the same few accounts, so without this
// their outcome would depend on their order.
beforeEach(() => reset({}));

const reset = (settings: object) => post(`${server.url}/_dev/reset`, settings);
const call = (path: string, body: unknown, token = '') => post(server.url + path, body, { Authorization: token });

const login = (email: string, password = 'demo-password') =>
  call('/v1.0/users/v2/login', { email, password, appVersion: '2.0' });
/**
 * Sends the token twice, in the body and as the header. The user ID has to fit the session:
 * another person's gets a 400 below.
 */
const renew = (accessToken: string, userID = 'ayu') =>
  call('/v1.0/users/refresh-token', { accessToken, userID }, accessToken);
const register = (uuid: string, token: string) =>
  call('/v1.0/users/loggedDevice/tavelo-app', { uuid, phoneOS: 'Android' }, token);
const readUser = (token: string) => fetch(`${server.url}/v1.0/users/ayu`, { headers: { Authorization: token } });

/**
 * A response body can be read once, so a response goes either here or to `messageOf`, not to both.
 */
const dataOf = async (response: Response) => (await response.json()).data;
const messageOf = async (response: Response) => (await response.json()).message as string;

/** A browser that collects push messages, the first of which says that it is connected. */
async function listen(token: string) {
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/_dev/push-stream`);
  const messages: unknown[] = [];
  // Attached before the socket opens, so no message is missed. The array keeps growing after
  // `listen` has returned it.
  socket.on('message', (text) => messages.push(JSON.parse(String(text))));
  await once(socket, 'open');
  // The token travels as the first message, not as a header. Waiting for the answer makes sure
  // that a push sent afterwards finds this connection.
  socket.send(token);
  await once(socket, 'message');
  return { socket, messages };
}

test('a session outlives its tokens and ends with the logout', async () => {
  await reset({ tokenSeconds: 60 });
  const { authorization: first, expiresIn, user } = await dataOf(await login('Auditor@demo.test'));
  expect([expiresIn, user.userID, user.loggedDevices]).toEqual([60, 'ayu', []]);
  // The token lasts 60 seconds and was issued before this moment, so a clock 60,000 ms ahead is at
  // or past its expiry.
  await post(`${server.url}/_dev/clock`, { now: new Date(Date.now() + 60_000) });
  expect((await readUser(first)).status).toBe(401);

  // The first reply may have been lost, so the same token is good again.
  await renew(first);
  const second = (await dataOf(await renew(first))).accessToken;
  expect((await readUser(second)).status).toBe(200);
  // A refused renewal ends nothing: the logout that follows still finds the session.
  expect((await renew(second, 'bram')).status).toBe(400);

  // The first token has expired by now, yet it still serves to log out.
  expect((await call('/v1.0/users/logout', undefined, first)).status).toBe(200);
  // Both tokens carry the same session ID, so removing that one row voids them together. The
  // second is refused although its own time isn't up.
  for (const token of [first, second]) expect((await renew(token)).status).toBe(401);
  expect((await readUser(second)).status).toBe(401);
});

test('an account is held by one device', async () => {
  const phone = (await dataOf(await login('auditor@demo.test'))).authorization;
  await register('phone', phone);
  const { socket, messages } = await listen(phone);

  // A second login starts its own session beside the phone's. The reply names the device that
  // holds the account, so that the person can be asked first.
  const { authorization: tablet, user } = await dataOf(await login('auditor@demo.test'));
  expect(user.loggedDevices).toEqual([{ taveloApp: { uuid: 'phone' } }]);
  // Asking for consent ends nothing yet.
  expect((await renew(phone)).status).toBe(200);

  // Waits from before the request, since the push may arrive earlier than the reply to the
  // registration.
  const told = once(socket, 'message');
  await register('tablet', tablet);
  await told;
  const forceLogout = { data: { type: 'global', key: 'force-logout', value: '{"uuid":"tablet"}' } };
  expect(messages).toEqual([{ ready: true }, forceLogout]);
  // The phone's session is marked as taken over, not removed. It can neither renew nor register
  // again, or it would grab the account back without a login.
  expect((await renew(phone)).status).toBe(401);
  expect((await register('phone', phone)).status).toBe(401);
  expect((await renew(tablet)).status).toBe(200);

  // A phone that missed the message learns it from the record or when it connects again.
  expect((await dataOf(await readUser(phone))).loggedDevices[0]).toEqual({ taveloApp: { uuid: 'tablet' } });
  const again = await listen(phone);
  // The second message may have come in together with the first. Waiting regardless would then
  // hang, as no third one follows.
  if (again.messages.length < 2) await once(again.socket, 'message');
  expect(again.messages).toEqual([{ ready: true }, forceLogout]);
  // Both sockets of the phone are still open, but a session that was taken over no longer counts
  // as a receiver, and the tablet isn't listening.
  expect(await dataOf(await post(`${server.url}/_dev/push`, { userID: 'ayu', message: {} }))).toEqual({ receivers: 0 });
});

test('push messages go on after a renewal, over the old connection and a new one', async () => {
  const { authorization } = await dataOf(await login('auditor@demo.test'));
  const { socket } = await listen(authorization);
  const { accessToken } = await dataOf(await renew(authorization));
  // Hands the renewed token to the connection that is already open. It then counts once, not
  // twice, which with the new connection makes 2 receivers.
  socket.send(accessToken);
  await once(socket, 'message');
  await listen(accessToken);
  expect(await dataOf(await post(`${server.url}/_dev/push`, { userID: 'ayu', message: {} }))).toEqual({ receivers: 2 });
});

test('a request that was under way does not revive a session', async () => {
  const { authorization } = await dataOf(await login('auditor@demo.test'));
  // Replaced as soon as the stream is constructed, because `start` runs at once. Calling it
  // completes the body to `{"pushToken":"p1"}`.
  let finishBody = () => {};
  const body = new ReadableStream({
    start: (stream) => {
      stream.enqueue(Buffer.from('{"pushToken":'));
      finishBody = () => {
        stream.enqueue(Buffer.from('"p1"}'));
        stream.close();
      };
    },
  });
  // The spy still calls the real method. It merely shows when the server has looked up the
  // session.
  const begun = jest.spyOn(server.backend.data.sessions, 'get');
  // Node's `fetch` refuses a stream as body unless `duplex` is set to `half`.
  const init = { method: 'POST', body, duplex: 'half', headers: { Authorization: authorization } };
  const underWay = fetch(`${server.url}/v1.0/users/pushToken`, init);
  // The logout must come after the session was found. If it came first, the 401 would stem from
  // the initial lookup and say nothing about the write that follows the body.
  while (!begun.mock.calls.length) await new Promise((resolve) => setTimeout(resolve, 5));
  begun.mockRestore();
  await call('/v1.0/users/logout', undefined, authorization);
  finishBody();
  expect((await underWay).status).toBe(401);
  // Shows that the late request has not put the row back.
  expect((await renew(authorization)).status).toBe(401);
});

describe('a refused login', () => {
  // The words are those by which the app chooses its own text.
  test.each([
    ['nobody@demo.test', 'demo-password', /user not found/i],
    ['', '', /user not found/i],
    ['auditor@demo.test', 'guess', /wrong password/i],
    ['maya@demo.test', 'demo-password', /user not found.*disabled/i],
    ['maya@demo.test', 'guess', /wrong password/i],
    ['nadia@demo.test', 'demo-password', /user not found.*activated/i],
  ])('%s, %s', async (email, password, message) => {
    // A disabled account is named as such after the right password; with a wrong one the reply is
    // the same as for an active account.
    const response = await login(email, password);
    expect(response.ok).toBe(false);
    expect(await messageOf(response)).toMatch(message);
  });

  test('after five wrong passwords even the right one has to wait, whichever way it is tried', async () => {
    const firebase = (password: string) =>
      call('/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword', { email: 'yonas.wenda@x.test', password });
    // Four failures here and one through the other sign-in make five. Capitals, the bare name and
    // the full address all count towards the same account.
    for (let i = 0; i < 4; i += 1) await login('Yonas.Wenda', 'guess');
    // The fifth failure is still answered as a wrong password. The wait begins with the attempt
    // after it, and both ways of signing in observe it.
    expect(await messageOf(await firebase('guess'))).toBe('INVALID_PASSWORD');
    expect(await messageOf(await login('yonas.wenda'))).toMatch(/too many/i);
    expect(await messageOf(await firebase('demo-password'))).toBe('TOO_MANY_ATTEMPTS_TRY_LATER');
    expect((await login('auditor@demo.test')).status).toBe(200);

    // Taken after the last failure, so at least 15 minutes lie between the two and the wait is
    // over.
    const later = new Date(Date.now() + 15 * 60_000);
    const clock = jest.spyOn(server.backend, 'now').mockReturnValue(later);
    expect((await login('yonas.wenda')).status).toBe(200);
    clock.mockRestore();
  });
});

describe('mails with a link', () => {
  const mailsTo = async (address: string) =>
    (await dataOf(await fetch(`${server.url}/_dev/state`))).mails.filter(({ to }: { to: string }) => to === address);
  // Takes the text from the first `http` up to the next white space, or gives an empty string if
  // there is no link.
  const linkIn = ({ text }: { text: string }) => /http\S+/.exec(text)?.[0] ?? '';
  const choose = (link: string, password: string) =>
    fetch(link, { method: 'POST', body: new URLSearchParams({ password }) });

  test('activate an account, once', async () => {
    await call('/v1.0/users/activate-user', { email: 'Nadia@demo.test' });
    await call('/v1.0/users/activate-user', { email: 'nadia@demo.test' });
    const mails = await mailsTo('nadia@demo.test');
    expect(mails).toHaveLength(2);
    const link = linkIn(mails[0]);
    // Asking again sends another mail with the same link, so the earlier mail stays usable.
    expect(linkIn(mails[1])).toBe(link);
    // Neither opening the link nor a refused password uses it up. The first accepted password
    // does, and from then on it answers 410.
    expect((await fetch(link)).status).toBe(200);
    expect((await choose(link, 'short')).status).toBe(400);
    expect((await choose(link, 'long enough')).status).toBe(200);
    expect((await login('nadia@demo.test', 'long enough')).status).toBe(200);
    expect((await choose(link, 'somebody else')).status).toBe(410);
    expect((await call('/v1.0/users/activate-user', { email: 'nadia@demo.test' })).status).toBe(409);
  });

  test('replace a forgotten password and end the sessions of the old one', async () => {
    const { authorization } = await dataOf(await login('auditor@demo.test'));
    const credentials = { email: 'auditor@demo.test', password: 'demo-password' };
    const files = await call('/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword', credentials);
    const { idToken, refreshToken } = await files.json();
    // Tries both tokens of the file sign-in, the ID token by a lookup and the refresh token by a
    // renewal, and gives the two status codes in that order.
    const fileSession = async () => {
      const renewal = new URLSearchParams({ refresh_token: refreshToken }).toString();
      const replies = await Promise.all([
        call('/identitytoolkit.googleapis.com/v1/accounts:lookup', { idToken }),
        call('/securetoken.googleapis.com/v1/token', renewal),
      ]);
      return replies.map(({ status }) => status);
    };
    // Makes sure that both tokens work beforehand, so that the 400s below can be put down to the
    // new password.
    expect(await fileSession()).toEqual([200, 200]);
    await call('/v1.0/users/reset-password', { email: 'auditor@demo.test' });
    await choose(linkIn((await mailsTo('auditor@demo.test'))[0]), 'quite another');
    expect((await renew(authorization)).status).toBe(401);
    expect(await fileSession()).toEqual([400, 400]);
    expect((await login('auditor@demo.test')).status).toBe(401);
    expect((await login('auditor@demo.test', 'quite another')).status).toBe(200);
  });

  test('go only to people with an account', async () => {
    const response = await call('/v1.0/users/reset-password', { email: 'nobody@demo.test' });
    expect(response.ok).toBe(false);
    // The app compares the whole text.
    expect((await messageOf(response)).toLowerCase()).toBe('internal server error');
    // Activation answers an unknown address with 404, unlike the password reset above, whose
    // refusal is recognised by its text.
    expect((await call('/v1.0/users/activate-user', { email: '' })).status).toBe(404);
    expect(await mailsTo('')).toEqual([]);
  });
});
