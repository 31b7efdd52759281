import { type Backend } from './backend';
import { type User } from './data/users';
import { isPassword } from './passwords';

const maxFailures = 5;
const failureMemoryMs = 15 * 60_000;

/** People with a user name also sign in as that name at a domain that only the app's settings know. */
export function findUser({ data }: Backend, identifier: string): User | undefined {
  const email = identifier.toLowerCase();
  const username = email.split('@')[0];
  return data.users
    .all()
    .find((user) => (user.authType === 'email' ? user.email === email : user.username === username));
}

/** Every way to sign in asks here, so that the limit on wrong passwords holds for all of them together. */
export function checkPassword(backend: Backend, userID: string, password: string): 'right' | 'wrong' | 'too many' {
  const { accounts } = backend.data;
  const account = accounts.get(userID);
  if (!account) return 'wrong';
  const now = backend.now().getTime();
  const failedAt = (account.failedAt ?? []).filter((time) => time > now - failureMemoryMs);
  if (failedAt.length >= maxFailures) return 'too many';
  const isRight = isPassword(password, account.passwordHash);
  if (!isRight) accounts.put({ ...account, failedAt: [...failedAt, now] });
  else if (account.failedAt) accounts.put({ ...account, failedAt: undefined });
  return isRight ? 'right' : 'wrong';
}
