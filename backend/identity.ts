import { createMiddleware } from 'hono/factory';

import { type BackendEnv } from './backend';
import { findSession, sessionIsOver, type SignedIn } from './sessions';

/**
 * Stands before the handler of every route that needs a signed-in person, and gives it `c.var.user`. That is the only
 * source of user, role and organisation: a body never tells them.
 */
export const signedIn = createMiddleware<BackendEnv & { Variables: SignedIn }>(async (c, next) => {
  const found = await findSession(c.var.backend, c.req.header('authorization') ?? '');
  if (!found) throw sessionIsOver();
  c.set('session', found.session);
  c.set('user', found.user);
  await c.var.backend.givenReplies.answer(c, found.user.userID, next);
});
