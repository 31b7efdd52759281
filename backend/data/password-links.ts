import { table } from '#store';

/** Lets the reader of a mail choose the password of an account, once. */
export interface PasswordLink {
  userID: string;
  code: string;
  endsAt: string;
}

export const passwordLinks = table<PasswordLink>({ id: (link) => link.userID, sample: () => [] });
