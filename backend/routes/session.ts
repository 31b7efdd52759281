import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Routes } from '#backend';
import { checkPassword, findUser } from '#credentials';
import { signedIn } from '#identity';
import { ownRecord } from '#people';
import { nothing, readJson, readQuery, reply } from '#reply';
import { currentSession, findSession, issueAccessToken, sessionIsOver, startSession, takeOverAccount } from '#sessions';

const loginSchema = z.strictObject({ email: z.string(), password: z.string(), appVersion: z.literal('2.0') });
const renewalSchema = z.strictObject({ accessToken: z.string(), userID: z.string() });
const deviceSchema = z.looseObject({ uuid: z.string().min(1) });
const pushTokenSchema = z.strictObject({ pushToken: z.string().min(1) });
const exchangeQuery = z.strictObject({ token: z.string() });

const galleryTokenSeconds = 3600;

/** The app finds out why a sign-in failed from words in the text: "user not found", "wrong password", "too many". */
export const sessionRoutes: Routes = (app) => {
  app.post('/v1.0/users/v2/login', async (c) => {
    const { backend } = c.var;
    const { email, password } = await readJson(c, loginSchema);
    const user = findUser(backend, email);
    if (!user) throw new HTTPException(404, { message: 'User not found' });
    if (user.status === 'registered') {
      throw new HTTPException(403, { message: "User not found: this account isn't activated yet" });
    }
    const verdict = checkPassword(backend, user.userID, password);
    if (verdict === 'too many') {
      throw new HTTPException(429, { message: 'Too many failed login attempts. Reset your password or try later.' });
    }
    if (verdict === 'wrong') throw new HTTPException(401, { message: 'Wrong password' });
    if (user.status !== 'active') throw new HTTPException(403, { message: 'User not found: this account is disabled' });

    const { accessToken, expiresIn } = await issueAccessToken(backend, startSession(backend, user.userID));
    return reply(c, { authorization: accessToken, expiresIn, user: ownRecord(backend, user) });
  });

  /** Good for the same token any number of times: the app asks again when a reply was lost on the way. */
  app.post('/v1.0/users/refresh-token', async (c) => {
    const { backend } = c.var;
    const { accessToken, userID } = await readJson(c, renewalSchema);
    if (c.req.header('authorization') !== accessToken) throw sessionIsOver();
    const found = await findSession(backend, accessToken, { evenExpired: true });
    if (!found || found.session.takenOverBy) throw sessionIsOver();
    if (found.user.userID !== userID) throw new HTTPException(400, { message: "The token is another user's" });
    return reply(c, await issueAccessToken(backend, found.session));
  });

  /** Not behind `signedIn`: an expired token must not leave the account held by a device that has let go of it. */
  app.post('/v1.0/users/logout', async (c) => {
    const { backend } = c.var;
    await readJson(c, nothing);
    const token = c.req.header('authorization');
    if (!token) throw sessionIsOver();
    const found = await findSession(backend, token, { evenExpired: true });
    if (found) backend.data.sessions.remove(found.session.sessionID);
    return reply(c, {});
  });

  app.get('/v1.0/users/loggedDevice/tavelo-app', signedIn, (c) =>
    reply(c, ownRecord(c.var.backend, c.var.user).loggedDevices),
  );

  app.post('/v1.0/users/loggedDevice/tavelo-app', signedIn, async (c) => {
    takeOverAccount(c.var.backend, c.var.session.sessionID, await readJson(c, deviceSchema));
    return reply(c, ownRecord(c.var.backend, c.var.user).loggedDevices);
  });

  app.post('/v1.0/users/pushToken', signedIn, async (c) => {
    const { pushToken } = await readJson(c, pushTokenSchema);
    const { backend, session } = c.var;
    backend.data.sessions.put({ ...currentSession(backend, session.sessionID), pushToken });
    return reply(c, {});
  });

  /** A token for the service that makes zip files. The access token in the query is one too many: the header counts. */
  app.get('/v1.0/auth/retrieve-jwt', signedIn, async (c) => {
    readQuery(c, exchangeQuery);
    return reply(c, await c.var.backend.tokens.issue('gallery', c.var.session.sessionID, galleryTokenSeconds));
  });
};
