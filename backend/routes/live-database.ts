import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';

import { upgradeWebSocket } from '@hono/node-server';
import { type Context } from 'hono';
import { z } from 'zod';

import { type Backend, type BackendEnv, type Routes } from '#backend';
import { findTokenOwner } from '#firebase-tokens';
import { readMessages } from '#issue-messages';
import { type Line } from '#live-lines';
import { logFailure } from '#log';

/** "d" asks for something, by a number under which it is answered; "c" is about the connection. */
const frameSchema = z.discriminatedUnion('t', [
  z.object({
    t: z.literal('d'),
    d: z.object({ r: z.number(), a: z.string(), b: z.record(z.string(), z.unknown()) }),
  }),
  z.object({ t: z.literal('c'), d: z.object({ t: z.string() }) }),
]);

type Answer = { s: string; d: unknown };

const done: Answer = { s: 'ok', d: {} };
const refused: Answer = { s: 'permission_denied', d: 'Permission denied' };

/** Firebase Realtime Database, as far as the app's client asks for it: messages of issues are read, never written. */
export const liveDatabaseRoutes: Routes = (app) => {
  app.get(
    '/.ws',
    upgradeWebSocket((c: Context<BackendEnv>) => {
      const { backend } = c.var;
      let line: Line | undefined;
      /** Each request waits for the one before: a client signs in and listens at once. */
      let answered = Promise.resolve();
      return {
        onOpen: (_event, socket) => {
          line = { socket, paths: new Set() };
          backend.live.add(line);
          const welcome = { ts: backend.now().getTime(), v: '5', h: c.req.header('host'), s: randomUUID() };
          send(line, 'c', { t: 'h', d: welcome });
        },
        onMessage: ({ data }) => {
          const frame = readFrame(String(data));
          if (!line || !frame) return;
          const caller = line;
          if (frame.t === 'c') {
            if (frame.d.t === 'p') send(caller, 'c', { t: 'o', d: {} });
            return;
          }
          const { r, a, b } = frame.d;
          answered = answered
            .then(async () => send(caller, 'd', { r, b: await answerRequest(backend, caller, a, b) }))
            .catch((error: Error) => logFailure(`live database, ${a}`, error));
        },
        onClose: () => line && backend.live.remove(line),
      };
    }),
  );

  /**
   * After a connection has failed, a browser's client asks here, in a way that this back end doesn't know, and from then
   * on never in the other. This makes it forget the failure, and come back.
   */
  app.get('/.lp', (c) => {
    const client = Number(c.req.query('cb'));
    c.header('Content-Type', 'text/javascript');
    return c.body(
      `parent.localStorage.removeItem('firebase:previous_websocket_failure'); parent['pLPCommand${client}']('close');`,
    );
  });
};

const send = ({ socket }: Line, t: 'c' | 'd', d: object) => socket.send(JSON.stringify({ t, d }));

/** Nothing for what needs no answer: a bare number keeps the connection alive. */
function readFrame(text: string): z.output<typeof frameSchema> | undefined {
  try {
    return frameSchema.safeParse(JSON.parse(text)).data;
  } catch {
    return undefined;
  }
}

async function answerRequest(backend: Backend, line: Line, action: string, body: Record<string, unknown>) {
  const path = String(body.p);
  if (action === 'auth') {
    const user = await findTokenOwner(backend, 'firebase', String(body.cred));
    line.userID = user?.userID;
    return user ? { s: 'ok', d: { auth: { uid: user.userID } } } : { s: 'expired_token', d: 'The token is void' };
  }
  if (action === 'g') {
    const isWhole = Object.keys(Object(body.q)).length === 0;
    return isWhole && backend.live.mayRead(line, path) ? { s: 'ok', d: readMessages(backend, path) } : refused;
  }
  if (action === 'unauth') line.userID = undefined;
  if (action === 'q') return listen(backend, line, path, 'q' in body);
  if (action === 'n') line.paths.delete(path);
  // Statistics, and whatever ends something. All others would write.
  return ['s', 'unauth', 'n'].includes(action) ? done : refused;
}

/** An ordered fault can hit it as method "LISTEN". A part of the messages can't be asked for. */
async function listen(backend: Backend, line: Line, path: string, isLimited: boolean): Promise<Answer> {
  const fault = backend.faults.next('LISTEN', path);
  if (fault?.delayMs) await wait(fault.delayMs);
  if (fault?.drop) line.socket.close();
  if (fault?.status || isLimited || !backend.live.mayRead(line, path)) return refused;
  line.paths.add(path);
  send(line, 'd', { a: 'd', b: { p: path, d: readMessages(backend, path) } });
  return done;
}
