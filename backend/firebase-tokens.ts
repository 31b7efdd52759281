import { type Backend } from './backend';
import { type User } from './data/users';

/** The client renews a token five minutes before its end, so a short life makes it ask without a pause. */
export const tokenSeconds = 3600;

/** What a person's tokens stand for: a new password ends them all, since somebody else may have known the old one. */
const subjectOf = ({ data }: Backend, userID: string) => `${userID}/${data.accounts.get(userID)?.passwordID ?? ''}`;

export const issueIdToken = (backend: Backend, userID: string) =>
  backend.tokens.issue('firebase', subjectOf(backend, userID), tokenSeconds);

export const issueRefreshToken = (backend: Backend, userID: string) =>
  backend.tokens.issue('firebase-refresh', subjectOf(backend, userID));

/** Nothing for a token that is good no more. */
export async function findTokenOwner(
  backend: Backend,
  use: 'firebase' | 'firebase-refresh',
  token: string,
): Promise<User | undefined> {
  const { subject = '' } = (await backend.tokens.read(use, token)) ?? {};
  const userID = subject.split('/')[0]!;
  return subject === subjectOf(backend, userID) ? backend.data.users.get(userID) : undefined;
}
