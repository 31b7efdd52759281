import http, { type OutgoingHttpHeaders } from 'node:http';
import { urlToHttpOptions } from 'node:url';

import { WebSocket } from 'ws';

import { type Tasks } from './tasks';

export interface Request {
  method: string;
  url: string;
  headers: OutgoingHttpHeaders;
  body?: Uint8Array;
  /** In milliseconds; none or 0 for any time. */
  timeout?: number;
}

export interface Answer {
  status: number;
  headers: Record<string, string>;
  url: string;
  body: Buffer;
}

interface Listener {
  answer: (answer: Answer) => void;
  failure: (message: string) => void;
}

interface LineListener {
  open: (protocol: string) => void;
  message: (text: string) => void;
  close: (code: number, reason: string) => void;
  failure: (message: string) => void;
}

/** The code for a connection that nobody has closed. */
const lost = 1006;

/** Where the bundle looks for the development back end. The phone leads it on, as `adb reverse` does for a real one. */
export const bundledBackend = 'http://127.0.0.1:4300';

/** The phone's network. Requests to anywhere but the back end fail, so that no journey depends on the Internet. */
export function createNetwork(backend: string, tasks: Tasks) {
  const running = new Map<number, () => void>();
  const lines = new Set<WebSocket>();
  const listeners = new Set<() => void>();
  let isOnline = true;
  let count = 0;

  // The back end names its own address, too, for uploads.
  const isReachable = (url: string) => isOnline && (url.startsWith(bundledBackend) || url.startsWith(backend));

  /** Gives a number with which to stop the request. */
  function send({ method, url, headers, body, timeout }: Request, on: Listener) {
    const id = ++count;
    const finish = tasks.unlessEnded((tell: () => void) => running.delete(id) && tell());
    const fail = ({ message }: Error) => finish(() => on.failure(message));
    running.set(id, () => undefined);
    if (!isReachable(url)) {
      tasks.after(20, () => fail(new Error(`Unable to reach ${url}`)));
      return id;
    }

    const target = new URL(url);
    // The back end sees the address that the app knows, and names it in its answers.
    const sent = { ...headers, host: target.host, ...(body && { 'content-length': body.length }) };
    const options = { ...urlToHttpOptions(target), port: new URL(backend).port, method, headers: sent };
    const request = http.request(options, (response) => {
      response.toArray().then((parts) => {
        const flat = Object.entries(response.headers).map(([name, value]) => [name, String(value)]);
        const answer = { status: response.statusCode ?? 0, headers: Object.fromEntries(flat), url };
        finish(() => on.answer({ ...answer, body: Buffer.concat(parts) }));
      }, fail);
    });
    running.set(id, () => request.destroy());
    if (timeout) request.setTimeout(timeout, () => request.destroy(new Error('timeout')));
    request.on('error', fail);
    request.end(body);
    return id;
  }

  /** A line that stays open for messages of both sides. */
  function connect(address: string, protocols: string[], on: LineListener) {
    const target = new URL(address);
    const { host } = target;
    target.port = isReachable(address.replace(/^ws/, 'http')) ? new URL(backend).port : '0';
    const line = new WebSocket(target, protocols, { headers: { host } });
    lines.add(line);
    line.on(
      'open',
      tasks.unlessEnded(() => on.open(line.protocol)),
    );
    line.on(
      'message',
      tasks.unlessEnded((data: Buffer) => on.message(String(data))),
    );
    line.on('error', () => undefined);
    line.on('close', (code, reason) => {
      lines.delete(line);
      const tell = () => (code === lost ? on.failure(`Lost ${address}`) : on.close(code, String(reason)));
      tasks.unlessEnded(tell)();
    });
    return line;
  }

  function cut() {
    running.forEach((stop) => stop());
    lines.forEach((line) => line.terminate());
  }

  return {
    send,
    connect,
    stop(id: number) {
      running.get(id)?.();
      running.delete(id);
    },
    isOnline: () => isOnline,
    isWaiting: () => running.size > 0,
    onChange: (listener: () => void) => void listeners.add(listener),
    setOnline(is: boolean) {
      isOnline = is;
      if (!is) cut();
      listeners.forEach((tell) => tell());
    },
    /** Breaks off all that is under way. */
    cut,
  };
}

export type Network = ReturnType<typeof createNetwork>;
