/**
 * Speaks to a real server, as browsers do: the phones' environment has no means for it.
 * @jest-environment jsdom
 */
import { createServer, type Server } from 'node:http';
import { type AddressInfo } from 'node:net';

import { HttpClient } from './http-client';

/** Answers with the status that stands in the path, and says what came in. */
let server: Server;
let client: HttpClient;

beforeAll(async () => {
  server = createServer(async (request, reply) => {
    const allowed = { Origin: '*', Methods: '*', Headers: 'Accept, Content-Type, X-Own' };
    Object.entries(allowed).forEach(([name, value]) => reply.setHeader(`Access-Control-Allow-${name}`, value));
    if (request.method === 'OPTIONS') return reply.end();
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk as Buffer);
    const { method, url = '', headers } = request;
    if (url === '/silent') return undefined;
    if (url === '/slow') {
      const text = Buffer.from('{"data":"č€😀"}');
      for (const byte of text) {
        reply.write(Buffer.of(byte));
        await new Promise((resolve) => setTimeout(resolve, 40));
      }
      return reply.end();
    }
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

test('what a query and a form hold arrives, and nothing for what has no value', async () => {
  const query = { sites: ['a b', 'c&d'], from: undefined, page: 0, all: false, empty: '' };
  const asked = await client.get<Echo>('/200', query);
  expect(asked.data?.data?.url).toBe('/200?sites%5B%5D=a%20b&sites%5B%5D=c%26d&page=0&all=false&empty=');

  const form = new FormData();
  form.append('file', new Blob(['content']), 'x.txt');
  const onUploadProgress = jest.fn();
  const headers = { 'Content-Type': 'multipart/form-data' };
  const sent = await client.post<Echo>('/200', form, { headers, onUploadProgress });
  expect(sent.data?.data?.headers['content-type']).toMatch(/^multipart\/form-data; ?boundary=/);
  expect(sent.data?.data?.body).toContain('filename="x.txt"');
  expect(onUploadProgress).toHaveBeenCalledWith(expect.objectContaining({ loaded: expect.any(Number) }));
});

test('failures without an answer have the codes that others compare', async () => {
  const abort = new AbortController();
  const aborted = client.get('/200', {}, { signal: abort.signal });
  abort.abort();
  expect(await aborted).toMatchObject({ ok: false, problem: 'CANCEL_ERROR' });
  const silent = client.get('/silent', {}, { timeout: 50 });
  expect(await silent).toMatchObject({ ok: false, problem: 'TIMEOUT_ERROR' });
  jest.spyOn(console, 'error').mockReturnValue();
  expect(await new HttpClient('http://127.0.0.1:1').get('/')).toMatchObject({ ok: false, problem: 'NETWORK_ERROR' });
  // In Firefox, a PUT whose answer is lost counts as loaded.
  jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementationOnce(function (this: XMLHttpRequest) {
    this.dispatchEvent(new Event('load'));
  });
  expect(await client.put('/200')).toMatchObject({ ok: false, problem: 'NETWORK_ERROR' });
});

test('a slow answer may take its time, a silent one is given up', async () => {
  expect(await client.get('/slow', {}, { silence: 300 })).toMatchObject({ ok: true, data: { data: 'č€😀' } });
  expect(await client.get('/silent', {}, { silence: 300 })).toMatchObject({ ok: false, problem: 'TIMEOUT_ERROR' });
});
