import 'expo-router/entry';

import { setupNotificationBackgroundHandler } from './services/push/setup-notification-background-handler';

// A push message also starts an app that was closed, and then no route is loaded.
setupNotificationBackgroundHandler();
