import { useSetAtom } from 'jotai';
import { useCallback, useEffect } from 'react';

import { type NotificationData, type PushMessage } from '@/platform/push-messages';
import { deviceRepository } from '@/services/device/device-info';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { firebaseMessaging } from '@/services/push/firebase-messaging';
import { notificationBackgroundHandler } from '@/services/push/notification-background-handler';
import { rootStateStore } from '@/services/stores/root-state-store';

import { authController } from './auth-controller';
import { showMultipleLoginAtom } from './session-dialogs';

const FORCE_LOGOUT = { type: 'global', key: 'force-logout' };

const isForceLogoutGlobal = ({ type, key }: Partial<NotificationData>) =>
  type === FORCE_LOGOUT.type && key === FORCE_LOGOUT.key;

/** The message names the device that keeps the session: all others end theirs. */
async function isTargetDevice({ value = '' }: Partial<NotificationData>): Promise<boolean> {
  try {
    const keeper: unknown = JSON.parse(value)?.uuid;
    return typeof keeper === 'string' && keeper !== (await deviceRepository.getDeviceInfo()).uuid;
  } catch {
    // A message that can't be read, or a phone that doesn't tell its id yet, ends no session.
    return false;
  }
}

const endsThisSession = async ({ data = {} }: PushMessage) => isForceLogoutGlobal(data) && (await isTargetDevice(data));

/** Another device has taken the session. Nobody waits until all of it is cleared here. */
export function endSessionHere(): void {
  authController.multipleDeviceLogout().catch((error) => observabilitySentry.logError(error));
}

export function useMultipleLoginController() {
  const setIsOpen = useSetAtom(showMultipleLoginAtom);
  return { showMultipleLogin: useCallback(() => setIsOpen(true), [setIsOpen]) };
}

/** In front of the person the session goes on until they have pressed the dialog's button. */
export function useForceLogoutHandler(): void {
  const { showMultipleLogin } = useMultipleLoginController();

  useEffect(
    () =>
      firebaseMessaging.onMessage(async (message) => {
        if (await endsThisSession(message)) showMultipleLogin();
      }),
    [showMultipleLogin],
  );
}

/** In the background the session ends at once; the dialog tells why when the person is back. */
export function registerForceLogoutBackgroundHandler(): void {
  notificationBackgroundHandler.registerHandler({
    ...FORCE_LOGOUT,
    handler: async (message) => {
      if (!(await endsThisSession(message))) return;
      await authController.multipleDeviceLogout();
      rootStateStore.set(showMultipleLoginAtom, true);
    },
  });
}
