/*
 * Stands in for three Google endpoints, with the host name as the first part of each path. Sign-in
 * turns an email and password into an ID token and a refresh token. The lookup then takes the ID
 * token and says whose it is, while the token endpoint takes the refresh token and issues the next
 * ID token. Each kind of token is looked up under its own name, and a refusal thrown here is a
 * 400.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Routes } from '#backend';
import { checkPassword, findUser } from '#credentials';
import { findTokenOwner, issueIdToken, issueRefreshToken, tokenSeconds } from '#firebase-tokens';
import { readBody, readJson } from '#reply';

const signInSchema = z.object({ email: z.string(), password: z.string() });
const lookupSchema = z.object({ idToken: z.string() });

/** Firebase Authentication, as far as the app's client asks for it. The text of a refusal is the code that it reads. */
export const firebaseSignInRoutes: Routes = (app) => {
  app.post('/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword', async (c) => {
    const { backend } = c.var;
    const { email, password } = await readJson(c, signInSchema);
    const user = findUser(backend, email);
    if (!user) throw new HTTPException(400, { message: 'EMAIL_NOT_FOUND' });
    // The password is checked before the status, so only somebody who knows it learns that the
    // account is disabled.
    const verdict = checkPassword(backend, user.userID, password);
    if (verdict === 'too many') throw new HTTPException(400, { message: 'TOO_MANY_ATTEMPTS_TRY_LATER' });
    if (verdict === 'wrong') throw new HTTPException(400, { message: 'INVALID_PASSWORD' });
    if (user.status !== 'active') throw new HTTPException(400, { message: 'USER_DISABLED' });
    // The email goes back as the request spelled it, not as the user's record has it.
    return c.json({
      localId: user.userID,
      email,
      idToken: await issueIdToken(backend, user.userID),
      refreshToken: await issueRefreshToken(backend, user.userID),
      expiresIn: String(tokenSeconds),
    });
  });

  app.post('/identitytoolkit.googleapis.com/v1/accounts:lookup', async (c) => {
    const { idToken } = await readJson(c, lookupSchema);
    const user = await findTokenOwner(c.var.backend, 'firebase', idToken);
    if (!user) throw new HTTPException(400, { message: 'INVALID_ID_TOKEN' });
    return c.json({ users: [{ localId: user.userID, email: user.email, displayName: user.displayName }] });
  });

  app.post('/securetoken.googleapis.com/v1/token', async (c) => {
    const { backend } = c.var;
    // This body is form-encoded, not JSON. A missing field becomes an empty string.
    const refreshToken = new URLSearchParams((await readBody(c)).toString()).get('refresh_token') ?? '';
    const user = await findTokenOwner(backend, 'firebase-refresh', refreshToken);
    // INVALID_REFRESH_TOKEN would leave the client signed in with a token that is good for nothing.
    if (!user) throw new HTTPException(400, { message: 'TOKEN_EXPIRED' });
    // The status is read again at each refresh, so a disabled user gets no new ID token from an
    // older refresh token.
    if (user.status !== 'active') throw new HTTPException(400, { message: 'USER_DISABLED' });
    // Only the ID token is new. The refresh token goes back unchanged, and the client keeps using
    // it.
    return c.json({
      access_token: await issueIdToken(backend, user.userID),
      refresh_token: refreshToken,
      expires_in: String(tokenSeconds),
    });
  });
};
