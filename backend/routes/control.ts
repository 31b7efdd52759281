import { upgradeWebSocket } from '@hono/node-server';
import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type BackendEnv, type BackendHandler, type Routes } from '#backend';
import { scenarios } from '#data/sampling';
import { faultSchema } from '#faults';
import { readJson, reply } from '#reply';
import { addAudit, auditSchema } from '#sample-audits';
import { findSession, forceLogoutMessage } from '#sessions';

const instant = z.iso.datetime({ offset: true }).transform((text) => new Date(text));

const resetSchema = z.strictObject({
  scenario: z.enum(scenarios).optional(),
  now: instant.optional(),
  tokenSeconds: z.int().positive().optional(),
});

const clockSchema = z.strictObject({ now: instant });

const pushSchema = z.strictObject({ userID: z.string(), message: z.record(z.string(), z.unknown()) });

const surveySchema = z.strictObject({ userID: z.string() });

/** The version that the app has itself ends the offer. */
const updateSchema = z.strictObject({ latestVersion: z.string().min(1), isForced: z.boolean().default(false) });

/** Told to a browser whose access token isn't good (any more). */
const signedOutCode = 4401;

/** Routes for tests and for trying things out. */
export const controlRoutes: Routes = (app) => {
  app.use('/_dev/*', fromThisMachine);

  app.post('/_dev/reset', async (c) => {
    c.var.backend.reset(await readJson(c, resetSchema));
    return reply(c, { now: c.var.backend.now() });
  });

  app.post('/_dev/clock', async (c) => {
    c.var.backend.setClock((await readJson(c, clockSchema)).now);
    return reply(c, { now: c.var.backend.now() });
  });

  app.post('/_dev/faults', async (c) => {
    c.var.backend.faults.add(await readJson(c, faultSchema));
    return reply(c, {});
  });

  app.delete('/_dev/faults', (c) => reply(c, { left: c.var.backend.faults.clear() }));

  app.get('/_dev/state', (c) => reply(c, { now: c.var.backend.now(), ...c.var.backend.store.state() }));

  app.post('/_dev/push', async (c) => {
    const { userID, message } = await readJson(c, pushSchema);
    if (!c.var.backend.data.users.get(userID)) throw new HTTPException(404, { message: `No user ${userID}` });
    return reply(c, { receivers: c.var.backend.push.send(userID, message) });
  });

  app.post('/_dev/survey', async (c) => {
    const { backend } = c.var;
    const { userID } = await readJson(c, surveySchema);
    if (!backend.data.users.get(userID)) throw new HTTPException(404, { message: `No user ${userID}` });
    backend.data.dueSurveys.put({ userID, since: backend.now().toISOString() });
    return reply(c, {});
  });

  app.post('/_dev/app-update', async (c) => {
    c.var.backend.data.appUpdates.put(await readJson(c, updateSchema));
    return reply(c, {});
  });

  app.post('/_dev/audits', async (c) => reply(c, addAudit(c.var.backend, await readJson(c, auditSchema))));

  /**
   * Push messages for a browser. It sends its access token as the first message, because a browser can't set headers
   * here and a token doesn't belong in an address. The answer is `{"ready":true}`, then each push message as it is.
   * The connection outlives its access token; a renewed one may be sent over it as well as over a new connection.
   */
  app.get(
    '/_dev/push-stream',
    upgradeWebSocket((c: Context<BackendEnv>) => {
      const { backend } = c.var;
      return {
        onMessage: async ({ data }, socket) => {
          const session = (await findSession(backend, String(data)))?.session;
          if (!session) return socket.close(signedOutCode, 'The access token is not valid');
          backend.push.add(session.sessionID, socket);
          socket.send(JSON.stringify({ ready: true }));
          // The browser wasn't connected when this message was sent.
          if (session.takenOverBy) socket.send(JSON.stringify(forceLogoutMessage(session.takenOverBy)));
        },
        onClose: (_event, socket) => backend.push.remove(socket),
      };
    }),
  );
};

/** The server listens on loopback only; this keeps out foreign pages that the person's browser shows. */
const fromThisMachine: BackendHandler = async (c, next) => {
  const origin = c.req.header('origin');
  const isLocal = isLoopback(`http://${c.req.header('host')}`) && (origin === undefined || isLoopback(origin));
  if (!isLocal) throw new HTTPException(403, { message: 'Control routes answer only pages of this machine' });
  await next();
};

function isLoopback(address: string): boolean {
  return URL.canParse(address) && ['127.0.0.1', 'localhost', '[::1]'].includes(new URL(address).hostname);
}
