import { table } from '#store';

import { people } from './users';

/** A person's password, apart from the record that others may read. */
export interface Account {
  userID: string;
  passwordHash: string;
  /** Still has the sample password, and follows its setting. */
  hasDemoPassword: boolean;
}

export const accounts = table<Account>({
  id: (account) => account.userID,
  sample: ({ demoPasswordHash }) =>
    people.map(({ userID }) => ({ userID, passwordHash: demoPasswordHash, hasDemoPassword: true })),
});
