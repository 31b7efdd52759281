import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { authEndpoint, PATIENCE } from '@/services/session/auth-api';

/** Names an account to the back end, which then writes to that address. */
export interface AccountEmail {
  email: string;
}

/** What people ask for before they can sign in. Signing in itself is in `AuthApiRepository`. */
export class AuthRepository {
  constructor(private readonly client = apiClient.client) {}

  activateAccount = (account: AccountEmail) => this.post(authEndpoint.ACTIVATE_USER, account);

  resetPassword = (account: AccountEmail) => this.post(authEndpoint.RESET_PASSWORD, account);

  private async post(path: string, account: AccountEmail) {
    return dataOf(await this.client.post(path, account, PATIENCE));
  }
}

export const authRepository = new AuthRepository();

export class AuthUsecase {
  constructor(private readonly repository = authRepository) {}

  activateAccount = (account: AccountEmail) => this.repository.activateAccount(account);

  resetPassword = (account: AccountEmail) => this.repository.resetPassword(account);
}

export const authUsecase = new AuthUsecase();
