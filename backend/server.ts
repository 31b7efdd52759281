import { once } from 'node:events';
import { type Server } from 'node:http';
import { type AddressInfo } from 'node:net';

import { createAdaptorServer } from '@hono/node-server';
import { WebSocketServer } from 'ws';

import { createApp } from './app';
import { Backend, type BackendOptions } from './backend';

export interface ServerOptions extends BackendOptions {
  /** 0 takes a free one. */
  port: number;
  webDir?: string;
}

export interface RunningServer {
  url: string;
  backend: Backend;
  /** Ends every connection and writes what isn't in the data file yet. */
  close: () => Promise<void>;
}

/** Resolves once requests are answered. Listens on loopback only: nothing here is fit for a network. */
export async function startServer({ port, webDir, ...options }: ServerOptions): Promise<RunningServer> {
  const backend = new Backend(options);
  const webSockets = new WebSocketServer({ noServer: true });
  const server = createAdaptorServer({
    fetch: createApp(backend, webDir).fetch,
    websocket: { server: webSockets },
  }) as Server;
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  // Not before: while the port is taken, the files may be in use.
  if (options.fresh) backend.files.clear();
  backend.faults.closeIdleConnections = () => server.closeIdleConnections();
  backend.faults.closeLines = () => backend.live.breakOff();
  backend.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  await backend.store.save();

  return {
    url: backend.address,
    backend,
    close: async () => {
      const closed = once(server, 'close');
      server.close();
      server.closeAllConnections();
      webSockets.clients.forEach((socket) => socket.terminate());
      await closed;
      await backend.store.save();
    },
  };
}
