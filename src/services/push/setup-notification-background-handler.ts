import { registerForceLogoutBackgroundHandler } from '@/services/session/force-logout';

import { firebaseMessaging } from './firebase-messaging';
import { notificationBackgroundHandler } from './notification-background-handler';

/** Once, while the app loads: a message also starts an app that was closed, and then no screen is drawn. */
export function setupNotificationBackgroundHandler(): void {
  registerForceLogoutBackgroundHandler();
  firebaseMessaging.setBackgroundMessageHandler((message) =>
    notificationBackgroundHandler.handleBackgroundNotification(message),
  );
}
