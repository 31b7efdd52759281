import { deviceRepository } from '@/services/device/device-info';
import { authApiRepository } from '@/services/session/auth-api';
import { authStateRepository } from '@/services/session/auth-state';
import { getTokenExpirationAt } from '@/services/session/token-expiry';
import { stopWhenOver } from '@/services/session/token-renewal';
import { type ServerUser } from '@/services/users/authed-user';

/** As typed: `email` may be a user id. */
export interface LoginCredentials {
  email: string;
  password: string;
}

export interface AuthenticationResult {
  authToken: string;
  expiredAt: Date;
  /** Another device holds the account's session, which a completed login ends. */
  isMultipleDeviceLogin: boolean;
  user: ServerUser;
}

/** The first step of a login: checks the credentials. `CompleteLoginUseCase` begins the session. */
export class AuthenticateUserUseCase {
  constructor(
    private readonly authApi = authApiRepository,
    private readonly authState = authStateRepository,
    private readonly deviceRepo = deviceRepository,
  ) {}

  execute = async (credentials: LoginCredentials): Promise<AuthenticationResult> => {
    this.authState.beginSession();
    const session = this.authState.getAbortSignal();
    this.authState.setStatus('initializing');
    try {
      const { data } = await this.authApi.login(credentials);
      if (!data?.authorization || !data.user) {
        throw new Error('Failed to authenticate user: Invalid response');
      }
      const { authorization, user, expiresIn } = data;
      if (!expiresIn) {
        console.warn('[AuthenticateUserUseCase] API did not return expiresIn, using default 1 hour');
      }
      const isMultipleDeviceLogin = await this.checkMultipleDeviceLogin(user);
      stopWhenOver(session);
      this.authState.setFirebaseCredential(credentials);
      this.authState.setUserId(user.userID);
      return { authToken: authorization, expiredAt: getTokenExpirationAt(expiresIn), isMultipleDeviceLogin, user };
    } catch (error) {
      if (!session.aborted) this.authState.setStatus('error');
      throw error;
    }
  };

  /** An account is signed in on one device at a time. */
  async checkMultipleDeviceLogin({ loggedDevices = [] }: Pick<ServerUser, 'loggedDevices'>): Promise<boolean> {
    const { uuid } = await this.deviceRepo.getDeviceInfo();
    const devices = loggedDevices.map(({ taveloApp }) => taveloApp?.uuid).filter(Boolean);
    return devices.length > 0 && !devices.includes(uuid);
  }
}

export const authenticateUserUseCase = new AuthenticateUserUseCase();
