import { filteredErrors } from '@/services/error-reports/filtered-errors';

import { type ApiProblem } from './http-client';

const texts: { readonly [Problem in string]?: string } = {
  NETWORK_ERROR: filteredErrors.ERROR_NETWORK_CONNECTION,
  TIMEOUT_ERROR: filteredErrors.ERROR_REQUEST_TIMEOUT,
  CONNECTION_ERROR: filteredErrors.ERROR_CONNECTION_FAILED,
  CANCEL_ERROR: filteredErrors.ERROR_REQUEST_CANCELLED,
};

/** The request got no answer, so nobody knows what the server thinks of it: least of all may it end a session. */
export class NoAnswerError extends Error {
  constructor(readonly problem: ApiProblem | null) {
    super(texts[problem ?? ''] ?? filteredErrors.ERROR_NETWORK_FAILED);
  }
}

/** The login page of a network passes for a success, though the request has gone nowhere. */
export const isWebPage = (text: string) => /^\s*</.test(text);

/** After a long silence, nobody should wait as long again. */
export const isSilence = (error: unknown) => error instanceof NoAnswerError && error.problem === 'TIMEOUT_ERROR';

/** The request waited for the network or for a session, and was never sent. */
export class HeldRequestError extends Error {
  override readonly message = 'Client unblock timeout';
}

export function isWithoutAnswer({ status, problem }: { status?: number | null; problem: ApiProblem | null }): boolean {
  return !status || (problem !== null && problem in texts);
}
