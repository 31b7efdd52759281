import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { authStateRepository } from '@/services/session/auth-state';

/** Whether a request that needs a session may be sent now, and if not, why. */
export type HttpClientStatus = 'offline' | 'unauthenticated' | 'maintenance' | 'tokenExpired' | 'allowed';

export class HttpClientStatusService {
  constructor(
    private readonly session: Pick<typeof authStateRepository, 'getStatus' | 'getExpiredAt'> = authStateRepository,
    private readonly connectivity: Pick<
      typeof connectivityStateRepository,
      'getEnabledOfflineMode'
    > = connectivityStateRepository,
  ) {}

  getClientStatus(): HttpClientStatus {
    if (this.connectivity.getEnabledOfflineMode()) return 'offline';
    const status = this.session.getStatus();
    if (status === 'unauthenticated') return 'unauthenticated';
    if (status !== 'authenticated') return 'maintenance';
    const expiry = this.session.getExpiredAt();
    return expiry && expiry.getTime() < Date.now() ? 'tokenExpired' : 'allowed';
  }
}

export const httpClientStatusService = new HttpClientStatusService();
