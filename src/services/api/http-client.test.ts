/**
 * Speaks to a real server, which the phones' environment has no means for.
 * @jest-environment node
 */
import { createServer, type Server } from 'node:http';
import { type AddressInfo } from 'node:net';

import { HttpClient } from './http-client';

/** Answers with the status that stands in the path, and says what came in. */
let server: Server;
let client: HttpClient;

beforeAll(async () => {
  server = createServer(async (request, reply) => {
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk as Buffer);
    const { method, url = '', headers } = request;
    reply.statusCode = Number(url.slice(1, 4));
    reply.setHeader('Content-Type', 'application/json');
    reply.end(JSON.stringify({ data: { method, url, headers, body: Buffer.concat(chunks).toString() } }));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
});

afterAll(() => server.close());

beforeEach(() => {
  client = new HttpClient(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
});

type Echo = { method: string; url: string; headers: Record<string, string>; body: string };

test('a refusal comes back as a result, and its request can be sent again unchanged', async () => {
  const first = await client.post<Echo>('/404/x', { text: 'č' }, { headers: { 'X-Own': '1' } });
  expect(first).toMatchObject({ ok: false, problem: 'CLIENT_ERROR', status: 404 });

  const again = await client.send<Echo>(first.config!);
  expect(again.data?.data).toMatchObject({ method: 'POST', url: '/404/x', body: '{"text":"č"}' });
  expect(again.data?.data?.headers).toMatchObject({ 'x-own': '1', 'content-type': 'application/json' });
});

test('what a response step throws reaches the caller, and the step runs once', async () => {
  const step = jest.fn(async () => {
    throw new Error('Closed for maintenance');
  });
  client.addResponseStep(step);
  await expect(client.get('/503')).rejects.toThrow('Closed for maintenance');
  expect(step).toHaveBeenCalledTimes(1);
});

test('nothing is sent when a request step throws', async () => {
  const respond = jest.fn(async () => undefined);
  client.addResponseStep(respond);
  client.addRequestStep(async () => {
    throw new Error('Held for too long');
  });
  await expect(client.get('/200')).rejects.toThrow('Held for too long');
  expect(respond).not.toHaveBeenCalled();
});

test('failures without an answer have the codes that others compare', async () => {
  const abort = new AbortController();
  const aborted = client.get('/200', {}, { signal: abort.signal });
  abort.abort();
  expect(await aborted).toMatchObject({ ok: false, problem: 'CANCEL_ERROR' });
  expect(await new HttpClient('http://127.0.0.1:1').get('/')).toMatchObject({ ok: false, problem: 'CONNECTION_ERROR' });
});
