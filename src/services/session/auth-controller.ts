import { useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { isAppActive, onAppActiveChange } from '@/platform/life-cycle';
import apiClient from '@/services/api/api-client';
import { httpClientStatusService } from '@/services/api/http-client-status';
import { enableOfflineModeAtom } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useRouter } from '@/services/navigation/use-router';

import { AuthInterceptor } from './auth-interceptor';
import { authState, authStateRepository } from './auth-state';
import { logoutUserUsecase } from './logout';
import { initializeAuthUseCase } from './start-session';
import { renewTokenUseCase, tokenRenewalService } from './token-renewal';

/** The renewal timer runs while the app is in front, a session exists and offline mode is off. */
function TokenRenewalProvider() {
  const expirationAt = useAtomValue(authState.expiredAtAtom);
  const isSignedIn = useAtomValue(authState.status) === 'authenticated';
  const isOffline = useAtomValue(enableOfflineModeAtom);

  useEffect(() => {
    if (!expirationAt || !isSignedIn || isOffline) return;
    const start = () => {
      // A failed renewal has told the person already, or is tried again.
      renewTokenUseCase.scheduleNextRenewal({ expirationAt }).catch(() => undefined);
    };
    const stop = () => renewTokenUseCase.cancelTimer();
    if (isAppActive()) start();
    const unsubscribe = onAppActiveChange((isActive) => (isActive ? start() : stop()));
    return () => {
      unsubscribe();
      stop();
    };
  }, [expirationAt, isSignedIn, isOffline]);

  // Not at every change of the status: an attempt changes that itself, and would bring about the next one. A new expiry
  // is a sign of the server.
  useEffect(() => {
    if (isOffline) return;
    const finishStart = () => void initializeAuthUseCase.finishStart();
    finishStart();
    return onAppActiveChange((isActive) => isActive && finishStart());
  }, [expirationAt, isOffline]);

  return null;
}

function useLogout() {
  const { replace } = useRouter();
  const logout = () => {
    logoutUserUsecase.execute().catch((error) => observabilitySentry.logError(error));
    replace('/login');
  };
  return { logout };
}

/** What the rest of the app does with the session. */
export const authController = {
  /** Once, at the start of the app; nobody waits for it. */
  async init() {
    const { client, clientWithoutTransforms } = apiClient;
    new AuthInterceptor(tokenRenewalService, clientWithoutTransforms, httpClientStatusService).attachTo(client);
    try {
      await initializeAuthUseCase.execute();
    } catch (error) {
      authStateRepository.setStatus('error');
      observabilitySentry.logError(error, { error_type: 'start_session_failed' });
    }
  },
  multipleDeviceLogout: logoutUserUsecase.multipleDeviceLogout,
  TokenRenewalProvider,
  useLogout,
};
