/** What error reports call the steps from a request that is refused for its token to its second try. */
export const renewalSteps = {
  handleRefusal: {
    name: 'handleUnauthorizedResponse',
    op: 'auth.handle_401',
    description: 'Handle 401 unauthorized response',
  },
  missToken: {
    op: 'auth.no_token_check',
    description: 'Check for missing access token',
    failureData: { error_type: 'no_access_token' },
  },
  getValidToken: {
    op: 'auth.ensure_valid_token',
    description: 'Ensure token is valid and renew if needed',
    failureData: { error_type: 'token_renewal_failed' },
  },
  retry: { op: 'auth.retry_request', description: 'Retry original request with new token' },

  ensureValidToken: {
    name: 'ensureValidToken',
    op: 'auth.token_renewal',
    description: 'Ensure authentication token is valid',
  },
  join: {
    op: 'auth.wait_for_refresh',
    description: 'Waiting for existing token renewal',
    failureData: { error_type: 'wait_for_refresh_failed' },
  },
  begin: { op: 'auth.perform_refresh', description: 'Perform new token renewal' },

  renew: {
    name: 'performTokenRenewal',
    op: 'auth.renew_token',
    description: 'Renew authentication token with backend',
  },
  callService: { op: 'auth.call_renewal_service', description: 'Call token renewal service' },
};
