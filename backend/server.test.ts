/*
 * Tests the back end as a whole: faults on demand, the data file, tokens, push messages, the built
 * app, bad requests and repeated ones. Servers come from `start`; a test that changes settings,
 * files or tokens starts its own, while the groups share one made in `beforeAll`. Most checks go
 * over HTTP or a WebSocket, with `readState` showing what was stored. Where that can't tell
 * enough, a test reaches into the `backend` that `start` returns.
 */
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { get, type IncomingMessage } from 'node:http';
import { join } from 'node:path';

import { Hono } from 'hono';
import { WebSocket } from 'ws';

import { type BackendEnv } from './backend';
import { signedIn } from './identity';
import { type RunningServer } from './server';
import { folder, post, start, tokenOf } from './testing';

/**
 * Gives the bare response, so a wrong password shows as a status and not as an error.
 */
const signIn = (url: string, password = 'demo-password') =>
  post(`${url}/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword`, {
    email: 'auditor@demo.test',
    password,
  });

const reportError = (url: string, value: string) => {
  const event = { exception: { values: [{ type: 'TypeError', value }] }, tags: { userID: 'ayu' }, breadcrumbs: [] };
  // An envelope has one JSON value per line: its own header, then a header and a content for each
  // item. The session item comes before the event to show that it is passed over and only the
  // event is stored.
  const lines = [{}, { type: 'session' }, { init: true }, { type: 'event' }, event];
  return post(`${url}/api/1/envelope/`, lines.map((line) => JSON.stringify(line)).join('\n'));
};

const readState = async (url: string) =>
  ((await (await fetch(`${url}/_dev/state`)).json()) as { data: { now: string; errorEvents: unknown[] } }).data;

describe('faults', () => {
  let url: string;
  beforeAll(async () => {
    ({ url } = await start());
  });
  // A fault without `times` doesn't run out, so without this reset it would spill into the next
  // case.
  beforeEach(() => post(`${url}/_dev/reset`, {}));

  // Asks one after the other, since faults count requests and the order of the outcomes is what is
  // compared. A broken connection becomes 'no answer' in the list instead of ending the test.
  const outcomes = async (count: number) => {
    const seen: (number | string)[] = [];
    for (let i = 0; i < count; i += 1) {
      seen.push(
        await fetch(`${url}/health?probe=${i}`).then(
          ({ status }) => status,
          () => 'no answer',
        ),
      );
    }
    return seen;
  };

  // With `every: 2, times: 1` the second request fails and uses up the fault, so the fourth gets
  // 200 again. "/heal*" matches by its star, while "/healt" without one is no prefix match and
  // hits nothing.
  test.each([
    [{ times: 2, status: 503 }, [503, 503, 200, 200]],
    [{ every: 2, status: 500 }, [200, 500, 200, 500]],
    [{ every: 2, times: 1, status: 500 }, [200, 500, 200, 200]],
    [{ times: 1, drop: true }, ['no answer', 200]],
    [{ path: '/heal*', method: '*', times: 1, status: 429 }, [429, 200]],
    [{ path: '/healt', status: 500 }, [200]],
    [{ method: 'POST', status: 500 }, [200]],
  ])('%j', async (fault, expected) => {
    // The case is spread last, so it can replace the method and path given here. The path matches
    // although the requests carry a query.
    await post(`${url}/_dev/faults`, { method: 'GET', path: '/health', ...fault });
    expect(await outcomes(expected.length)).toEqual(expected);
  });

  test('a lost reply leaves what the request did; a delay only delays', async () => {
    await post(`${url}/_dev/faults`, { method: 'POST', path: '/api/*', times: 1, drop: 'reply' });
    // The sender sees only a failure, yet the event is stored: that is the situation in which an
    // app sends the same thing twice.
    await expect(reportError(url, 'lost')).rejects.toThrow();
    expect((await readState(url)).errorEvents).toHaveLength(1);

    await post(`${url}/_dev/faults`, { method: 'GET', path: '/health', delayMs: 200 });
    const started = Date.now();
    expect(await outcomes(1)).toEqual([200]);
    // The bound lies a little under the 200 ms asked for, as timers and the clock needn't agree to
    // the millisecond.
    expect(Date.now() - started).toBeGreaterThanOrEqual(195);
  });
});

test('what was answered is there after a crash; --fresh forgets it', async () => {
  // The test doesn't make the folder "new" itself; the start has to cope with that.
  const dataFile = join(folder, 'new', 'backend.json');
  const first = await start({ dataFile });
  await post(`${first.url}/_dev/reset`, { now: '2031-05-06T07:08:09+07:00' });
  await reportError(first.url, 'kept');

  // The first one isn't closed: the file alone has to tell everything.
  const second = await start({ dataFile });
  const state = await readState(second.url);
  // Compares exactly, so parts of the event such as its breadcrumbs must not be in the stored one.
  expect(state.errorEvents).toEqual([{ type: 'TypeError', message: 'kept', tags: { userID: 'ayu' } }]);
  // 07:08 at +07:00 is 00:08 in UTC. Seconds aren't compared, because the clock may have moved on.
  expect(state.now).toMatch(/^2031-05-06T00:08/);

  // The same file is used a third time, now with `fresh`, and its event must be gone.
  expect((await readState((await start({ dataFile, fresh: true })).url)).errorEvents).toEqual([]);
});

test('a start that finds its port taken leaves the files of the one that runs', async () => {
  const dataFile = join(folder, 'running.json');
  const { url, backend } = await start({ dataFile });
  await backend.files.write('photo', Buffer.from('kept'));
  // `fresh` would clear the files, so the port has to be won before anything is touched. The 4
  // below is the length of "kept" in bytes.
  await expect(start({ dataFile, fresh: true, port: Number(new URL(url).port) })).rejects.toThrow('EADDRINUSE');
  expect(await backend.files.size('photo')).toBe(4);
});

test('a data file that cannot be read is told and left alone', async () => {
  const dataFile = join(folder, 'broken.json');
  // Cut off in the middle, so it can't be parsed. The error must name the file.
  writeFileSync(dataFile, '{"settings":');
  await expect(start({ dataFile })).rejects.toThrow(`${dataFile} isn't a data file`);
});

test('the sample password follows its setting, also in older data', async () => {
  const dataFile = join(folder, 'older.json');
  await start({ dataFile });
  // The second start reads data that the first wrote with the default password. The new setting
  // has to win: the old password gets 400, the new one 200.
  const { url } = await start({ dataFile, demoPassword: 'another' });
  expect((await signIn(url)).status).toBe(400);
  expect((await signIn(url, 'another')).status).toBe(200);
});

test('only an access token of this back end tells who asks', async () => {
  const server = await start();
  const stranger = await start();
  const { backend, url } = server;
  // A small app with a single route behind the real `signedIn`. The `backend` has to be in the
  // context before `signedIn` runs, which is why `use` comes first.
  const app = new Hono<BackendEnv>()
    .use((c, next) => {
      c.set('backend', backend);
      return next();
    })
    .get('/who', signedIn, (c) => c.text(`${c.var.user.role} of ${c.var.user.organizationID}`));
  // Gives the text on success and the status otherwise, so one comparison covers both.
  const ask = async (token?: string) => {
    const response = await app.request('/who', { headers: token ? { Authorization: token } : {} });
    return response.ok ? response.text() : response.status;
  };

  const token = await tokenOf(server, 'bram');
  expect(await ask(token)).toBe('supervisor of juniper-corner');
  expect(await ask()).toBe(401);
  expect(await ask(await tokenOf(stranger, 'bram'))).toBe(401);
  // This one is from the right back end but of the wrong kind: a refresh token must not pass as an
  // access token.
  expect(await ask(await backend.tokens.issue('firebase-refresh', 'bram'))).toBe(401);
  // 3601 seconds are one more than an hour, by which time the token has expired. The clock is put
  // back before the reset, so that the last 401 comes from the reset and not from age.
  const clock = jest.spyOn(backend, 'now').mockReturnValue(new Date(Date.now() + 3_601_000));
  expect(await ask(token)).toBe(401);
  clock.mockRestore();
  await post(`${url}/_dev/reset`, {});
  expect(await ask(token)).toBe(401);

  // A Firebase client that is told anything else stays signed in with a void token.
  const refresh_token = await stranger.backend.tokens.issue('firebase-refresh', 'bram');
  // Sent as form text, not as JSON. The token comes from the other back end, so it is void here.
  const renewal = await post(
    `${url}/securetoken.googleapis.com/v1/token?key=dev`,
    new URLSearchParams({ grant_type: 'refresh_token', refresh_token }).toString(),
  );
  expect(await renewal.json()).toMatchObject({ error: { code: 400, message: 'TOKEN_EXPIRED' } });
});

test('a push message reaches the browsers of its person', async () => {
  const server = await start();
  const { url } = server;
  // Sends the token as the first message and waits for the first answer, `{ ready: true }`. When
  // it returns, the socket is known to its person and a push can't come too early.
  const open = async (userID: string) => {
    const token = await tokenOf(server, userID);
    const socket = new WebSocket(`${url.replace('http', 'ws')}/_dev/push-stream`);
    const messages: unknown[] = [];
    socket.on('open', () => socket.send(token));
    await new Promise<void>((resolve) => {
      socket.on('message', (text) => {
        messages.push(JSON.parse(String(text)));
        resolve();
      });
    });
    return { socket, messages };
  };
  const [ayu, bram] = await Promise.all([open('ayu'), open('bram')]);
  const message = { data: { type: 'issue', key: 'i1', value: '' } };
  // The listener is set before the push is sent; a message that came before it would never settle
  // the promise.
  const arrived = new Promise((resolve) => ayu.socket.once('message', resolve));
  const response = await post(`${url}/_dev/push`, { userID: 'ayu', message });
  await arrived;
  // One receiver, though two sockets are open: bram's isn't counted, and below it has got nothing
  // but its greeting.
  expect(await response.json()).toEqual({ data: { receivers: 1 } });
  expect(ayu.messages).toEqual([{ ready: true }, message]);
  expect(bram.messages).toEqual([{ ready: true }]);
});

describe('the built app', () => {
  // The name holds 32 hex digits, and such a file is expected to be cached for good, unlike
  // "sw.js", whose name stays the same when its content changes.
  const script = '_expo/entry-0123456789abcdef0123456789abcdef.js';
  const page = { Accept: 'text/html,*/*' };
  let url: string;

  beforeAll(async () => {
    const webDir = join(folder, 'web');
    mkdirSync(join(webDir, '_expo'), { recursive: true });
    // The folder's name begins like that of `webDir`, so a check that only compares the beginning
    // of the path would let it through.
    mkdirSync(join(folder, 'web-secret'));
    writeFileSync(join(folder, 'secret.txt'), 'secret');
    writeFileSync(join(folder, 'web-secret', 'plain'), 'secret');
    writeFileSync(join(webDir, 'index.html'), '<html></html>');
    writeFileSync(join(webDir, 'sw.js'), '// worker');
    writeFileSync(join(webDir, script), '// long\n'.repeat(1000));
    ({ url } = await start({ webDir }));
  });

  // An unknown path gets the start page only if the request accepts HTML, even with a dot in it as
  // in "a.b". Below "/_expo" and "/v1.0" it stays a 404 all the same. The slashes after ".." are
  // written as "%2f" because `fetch` would otherwise resolve the dots before sending.
  test.each([
    ['/', {}, 200, 'text/html', 'no-cache'],
    ['/schedule/a.b?day=2', page, 200, 'text/html', 'no-cache'],
    ['/sw.js', {}, 200, 'text/javascript', 'no-cache'],
    [`/${script}`, {}, 200, 'text/javascript', 'public, max-age=31536000, immutable'],
    ['/_expo/gone.js', page, 404, 'application/json', null],
    ['/schedule', {}, 404, 'application/json', null],
    ['/v1.0/unknown', page, 404, 'application/json', null],
    ['/..%2fsecret.txt', page, 404, 'application/json', null],
    ['/_expo/..%2f..%2fweb-secret%2fplain', {}, 404, 'application/json', null],
  ])('%s with %j: %i', async (path, headers, status, type, caching) => {
    const response = await fetch(url + path, { headers });
    expect(response.status).toBe(status);
    expect(response.headers.get('content-type')).toContain(type);
    expect(response.headers.get('cache-control')).toBe(caching);
    // Unpacked by `fetch`: the length on the way is what counts.
    if (path.includes('entry-')) {
      // The script has 1000 lines of 8 bytes, so a length under 1000 instead of 8000 shows that it
      // was sent compressed.
      expect(Number(response.headers.get('content-length'))).toBeLessThan(1000);
      expect(await response.text()).toBe('// long\n'.repeat(1000));
    }
  });
});

describe('bad requests', () => {
  let server: RunningServer;
  beforeAll(async () => {
    server = await start();
  });

  // The bodies given as text can't be parsed or are too long: 10,000,001 characters are one more
  // than the limit. For wrong and unknown fields the message has to name the field.
  test.each([
    ['broken JSON', '/_dev/reset', '{"now":', {}, 400, 'The body is not valid JSON'],
    ['a wrong field', '/_dev/reset', { tokenSeconds: 'long' }, {}, 400, 'tokenSeconds'],
    ['an unknown field', '/_dev/reset', { scenarios: 'large' }, {}, 400, 'scenarios'],
    ['a huge body', '/_dev/reset', 'x'.repeat(10_000_001), {}, 413, 'larger than 10000000 bytes'],
    ['an unknown path', '/v1.0/nothing', {}, {}, 404, 'Not Found'],
    ['a foreign page', '/_dev/reset', {}, { Origin: 'https://example.com' }, 403, 'this machine'],
    ['a broken error report', '/api/1/envelope/', 'x\ny', {}, 400, 'not an envelope'],
  ])('%s', async (_what, path, body, headers, status, message) => {
    const response = await post(server.url + path, body, headers);
    expect(response.status).toBe(status);
    const text = expect.stringContaining(message);
    // Both fields carry the same text, and nothing else may be in the answer.
    expect(await response.json()).toEqual({ message: text, error: text });
  });

  test('control routes under a foreign name for this machine', async () => {
    // `fetch` doesn't let anyone choose the host's name.
    const request = get(`${server.url}/_dev/state`, { headers: { Host: 'example.com' } });
    // `once` gives the arguments of the event as an array, and rejects if the request fails.
    const [response] = (await once(request, 'response')) as [IncomingMessage];
    // `resume` throws the body away, which frees the connection, and returns the response itself.
    expect(response.resume().statusCode).toBe(403);
  });

  test('a mistake in a route is answered, logged in one line and does not stop the back end', async () => {
    const log = jest.spyOn(console, 'error').mockImplementation();
    const { backend, url } = server;
    // Makes the route fail from within, as a programming mistake would.
    jest.spyOn(backend.push, 'send').mockImplementation(() => {
      throw new TypeError('no such thing');
    });
    const response = await post(`${url}/_dev/push`, { userID: 'ayu', message: {} });
    expect(response.status).toBe(500);
    expect(await response.json()).toEqual({ message: 'Internal Server Error', error: 'Internal Server Error' });
    // A dot in the pattern matches no line break, so the message and the place in the code have to
    // stand on one line. The answer above tells none of it.
    expect(log.mock.calls).toEqual([
      [expect.stringMatching(/^POST \/_dev\/push failed: .*no such thing.*server\.test/)],
    ]);
    expect((await fetch(`${url}/health`)).status).toBe(200);
    log.mockRestore();
  });
});

test('a request that comes again under its id changes nothing more, for its own person', async () => {
  const server = await start();
  const address = `${server.url}/v1.0/issues/issue-tracker-filters`;
  const save = async (userID: string, requestID: string) => {
    const headers = { Authorization: await tokenOf(server, userID), 'X-Request-ID': requestID };
    const response = await post(address, { filterName: 'Leaks', isDefault: false, filterDetail: {} }, headers);
    return response.text();
  };
  // Both are sent at once, so the second may come before the first is answered. It must still get
  // the same answer and add no filter of its own.
  const [first, second] = await Promise.all([save('ayu', '1'), save('ayu', '1')]);
  expect(second).toBe(first);
  expect(await save('ayu', '1')).toBe(first);
  expect(server.backend.data.issueFilters.all()).toHaveLength(1);
  await save('ayu', '2');
  await save('bram', '1');
  // One filter from the three equal requests, one from ayu's new id, and one from bram, whose "1"
  // is not ayu's "1".
  expect(server.backend.data.issueFilters.all()).toHaveLength(3);
});
