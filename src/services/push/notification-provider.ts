import { useEffect } from 'react';

import { envConfig } from '@/services/env-config';
import { authState, authStateRepository } from '@/services/session/auth-state';
import { useForceLogoutHandler } from '@/services/session/force-logout';
import { rootStateStore } from '@/services/stores/root-state-store';

import { firebaseMessaging } from './firebase-messaging';
import { useInitialRedirect, useNotificationRedirectHandler } from './notification-redirect';
import { useTokenChangedController } from './token-changed-controller';

/** In development a browser gets its messages from the back end itself, as long as the session lasts. */
function useDevelopmentConnection(): void {
  useEffect(() => {
    const { emulatorUrl } = envConfig.firebase;
    if (!emulatorUrl) return;
    const address = `${emulatorUrl.replace(/^http/, 'ws')}/_dev/push-stream`;
    let disconnect: (() => void) | undefined;

    // The other states are steps of a sign-in or a renewal, and a renewal leaves the connection as it is.
    const followSession = () => {
      const status = authStateRepository.getStatus();
      if (status === 'authenticated') {
        disconnect ??= firebaseMessaging.messaging.connect(address, authStateRepository.getAccessToken);
      } else if (status === 'unauthenticated') {
        disconnect?.();
        disconnect = undefined;
      }
    };
    followSession();
    const unsubscribe = rootStateStore.sub(authState.status, followSession);
    return () => {
      unsubscribe();
      disconnect?.();
    };
  }, []);
}

function useNotificationHandler(): void {
  useForceLogoutHandler();
  useNotificationRedirectHandler();
}

function useNotificationController(): void {
  useTokenChangedController();
  useNotificationHandler();
  useDevelopmentConnection();

  useEffect(() => {
    firebaseMessaging.messaging
      .registerForPushNotificationsAsync()
      .catch((error) => console.warn('This device will show no push messages:', error));
  }, []);
}

/** Draws nothing. Receives push messages for the whole life of the app, also while nobody is signed in. */
export function NotificationProvider() {
  useNotificationController();
  useInitialRedirect();
  return null;
}
