import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { firebaseRepository } from '@/services/firebase/firebase-repository';

import { authApiRepository } from './auth-api';
import { authStateRepository } from './auth-state';
import { forgetPersonalData } from './personal-data';
import { renewTokenUseCase } from './token-renewal';

export class LogoutUserUsecase {
  private readonly authState;
  private readonly authApi;

  constructor({ authState = authStateRepository, authApi = authApiRepository } = {}) {
    this.authState = authState;
    this.authApi = authApi;
  }

  /** The phone is cleared at once; whether the server hears of it doesn't matter to the person. */
  async execute(): Promise<void> {
    const accessToken = this.authState.getAccessToken();
    if (accessToken) {
      this.authApi.logout(accessToken).catch((error) => observabilitySentry.logError(error));
    }
    await this.clearData();
  }

  /** Another device has taken the session, so the server has ended it already. */
  multipleDeviceLogout = (): Promise<void> => this.clearData();

  async clearData(): Promise<void> {
    renewTokenUseCase.cleanup();
    observabilitySentry.removeUserInfo();
    this.authState.clearAuth();
    forgetPersonalData({ keepSession: false });
    await firebaseRepository.signOut();
  }
}

export const logoutUserUsecase = new LogoutUserUsecase();
