import { table } from '#store';

import { people } from './users';

/** A person's password, apart from the record that others may read. */
export interface Account {
  userID: string;
  passwordHash: string;
  /** Another one with each new password; missing until the first. */
  passwordID?: string;
  /** Still has the sample password, and follows its setting. */
  hasDemoPassword: boolean;
  /** When somebody tried a wrong password lately, in milliseconds since 1970. */
  failedAt?: number[];
}

export const accounts = table<Account>({
  id: (account) => account.userID,
  sample: ({ demoPasswordHash }) =>
    people
      .filter(({ status }) => status !== 'registered')
      .map(({ userID }) => ({ userID, passwordHash: demoPasswordHash, hasDemoPassword: true })),
});
