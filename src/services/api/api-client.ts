import { envConfig } from '@/services/env-config';

import { HttpClient } from './http-client';

export class ApiClient {
  /** For all requests but the few that must not be held, stamped or renewed. */
  readonly client = new HttpClient(envConfig.apiBaseUrl);
  /** Sends requests exactly as the caller builds them. */
  readonly clientWithoutTransforms = new HttpClient(envConfig.apiBaseUrl);

  setAuthToken(token: string) {
    this.client.setHeader('Authorization', token);
  }

  removeAuthToken() {
    this.client.removeHeader('Authorization');
  }
}

export default new ApiClient();
