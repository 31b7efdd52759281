import { filteredErrors } from '@/services/error-reports/filtered-errors';

/** The server has refused to renew the session. A dialog tells the person. */
export class SessionExpiredError extends Error {
  override readonly message = filteredErrors.ERROR_SESSION_EXPIRED;
}
