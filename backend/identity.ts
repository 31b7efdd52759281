import { createMiddleware } from 'hono/factory';
import { HTTPException } from 'hono/http-exception';

import { type Backend, type BackendEnv } from './backend';
import { type User } from './data/users';

/** The person an access token stands for, with role and organisation as they are now. */
export async function userOfToken({ tokens, data }: Backend, accessToken: string): Promise<User | undefined> {
  const claims = await tokens.read('access', accessToken);
  const user = claims && data.users.get(claims.userID);
  return user?.status === 'active' ? user : undefined;
}

/**
 * Stands before the handler of every route that needs a signed-in person, and gives it `c.var.user`. That is the only
 * source of user, role and organisation: a body never tells them.
 */
export const signedIn = createMiddleware<BackendEnv & { Variables: { user: User } }>(async (c, next) => {
  const user = await userOfToken(c.var.backend, c.req.header('authorization') ?? '');
  if (!user) throw new HTTPException(401, { message: 'Your session has expired. Please sign in again.' });
  c.set('user', user);
  await next();
});
