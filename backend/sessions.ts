import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';

import { type Backend } from './backend';
import { type Device, type Session } from './data/sessions';
import { type User } from './data/users';

export interface SignedIn {
  session: Session;
  user: User;
}

export const sessionIsOver = () =>
  new HTTPException(401, { message: 'Your session has expired. Please sign in again.' });

export function startSession({ data }: Backend, userID: string): Session {
  const session = { sessionID: randomUUID(), userID };
  data.sessions.put(session);
  return session;
}

export async function issueAccessToken({ tokens, store }: Backend, { sessionID }: Session) {
  const expiresIn = store.settings.tokenSeconds;
  return { accessToken: await tokens.issue('access', sessionID, expiresIn), expiresIn };
}

/**
 * The session and the person that a token stands for, as they are now.
 *
 * A session that another device has taken over can't be renewed, but its last access token stays good until it
 * expires: with it the app there finds out which device holds the account, and tells the person.
 */
export async function findSession(
  { tokens, data }: Backend,
  token: string,
  { use = 'access', evenExpired = false }: { use?: 'access' | 'gallery'; evenExpired?: boolean } = {},
): Promise<SignedIn | undefined> {
  const claims = await tokens.read(use, token, { evenExpired });
  const session = claims && data.sessions.get(claims.subject);
  const user = session && data.users.get(session.userID);
  return session && user?.status === 'active' ? { session, user } : undefined;
}

/**
 * The row as it is now. A handler that has waited for its body asks here before it writes, or it would revive a session
 * that ended meanwhile.
 */
export function currentSession({ data }: Backend, sessionID: string): Session {
  const session = data.sessions.get(sessionID);
  if (!session) throw sessionIsOver();
  return session;
}

/** Makes the device the only one that holds the account, and tells the others. */
export function takeOverAccount(backend: Backend, sessionID: string, device: Device): void {
  const { data, push } = backend;
  const session = currentSession(backend, sessionID);
  if (session.takenOverBy) throw sessionIsOver();
  push.send(session.userID, forceLogoutMessage(device.uuid));
  for (const other of data.sessions.all()) {
    if (other.userID !== session.userID || other.sessionID === sessionID) continue;
    const isElsewhere = other.device && other.device.uuid !== device.uuid;
    if (isElsewhere) data.sessions.put({ ...other, takenOverBy: device.uuid });
    else data.sessions.remove(other.sessionID);
  }
  data.sessions.put({ ...session, device });
}

/** Ends every session except the one whose device is given. */
export const forceLogoutMessage = (uuid: string) => ({
  data: { type: 'global', key: 'force-logout', value: JSON.stringify({ uuid }) },
});
