import { openUnsentWork } from './open-unsent-work';

/** What a person has typed and not sent, by names of the caller's: a new issue, a comment. It stays until that removes it. */
export const drafts = openUnsentWork<object>('drafts');
