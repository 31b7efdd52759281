/** Its words are for the person, and may name somebody else: no report holds them. */
export class PrivateError extends Error {}
