/*
 * Connects the app to Firebase messages and to the phone's permission for notifications. Messages
 * that arrive while the app is open or in the background, and those whose notification was tapped,
 * pass through `toPushMessage`, so listeners get nothing but the data. Registering prepares the
 * channel, asks for permission and then fetches the device's token.
 */
import {
  getInitialNotification,
  getMessaging,
  getToken,
  onMessage,
  onNotificationOpenedApp,
  onTokenRefresh,
  registerDeviceForRemoteMessages,
  type RemoteMessage,
  setBackgroundMessageHandler,
} from '@react-native-firebase/messaging';
import { isDevice } from 'expo-device';
import {
  AndroidImportance,
  AndroidNotificationVisibility,
  getDevicePushTokenAsync,
  getPermissionsAsync,
  requestPermissionsAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { Alert } from 'react-native';

import { type NotificationData, type PushMessage, type PushMessages } from './contracts';

export { type NotificationData, type PushMessage };

/** The back end sends only texts as data. */
const toPushMessage = ({ data }: RemoteMessage) => ({ data }) as PushMessage;

export const pushMessages: PushMessages = {
  async registerForPushNotificationsAsync() {
    // Also named in firebase.json, for messages that name no channel.
    await setNotificationChannelAsync('default', {
      name: 'default',
      importance: AndroidImportance.DEFAULT,
      lockscreenVisibility: AndroidNotificationVisibility.PUBLIC,
      showBadge: true,
    });
    // The person is asked only if permission isn't there yet. The channel has to exist by now:
    // Android 13 and later show no question before an app has one.
    const isGranted = (await getPermissionsAsync()).granted || (await requestPermissionsAsync()).granted;
    if (!isGranted) {
      return undefined;
    }
    const { data: token } = await getDevicePushTokenAsync();
    // Only a notice: the token is returned all the same.
    if (!isDevice) {
      Alert.alert('Must use physical device for Push Notifications');
    }
    return token;
  },
  async getToken() {
    // Must come before the token is asked for, which fails on an iPhone that isn't registered.
    await registerDeviceForRemoteMessages(getMessaging());
    return getToken(getMessaging());
  },
  onTokenRefresh: (listener) => onTokenRefresh(getMessaging(), listener),
  onMessage: (listener) => onMessage(getMessaging(), (message) => listener(toPushMessage(message))),
  // The handler's promise goes back to the library, which can so tell when the work in the
  // background has ended.
  setBackgroundMessageHandler: (handler) =>
    setBackgroundMessageHandler(getMessaging(), (message) => handler(toPushMessage(message))),
  onNotificationOpenedApp: (listener) =>
    onNotificationOpenedApp(getMessaging(), (message) => listener(toPushMessage(message))),
  async getInitialNotification() {
    const message = await getInitialNotification(getMessaging());
    // Null when no notification started the app.
    return message && toPushMessage(message);
  },
  // Opens no connection, as messages come through Firebase; the function returned has nothing to
  // close.
  connect: () => () => undefined,
};
