/*
 * Runs the support chat through the Freshchat client, which each method loads when called. `start`
 * has to come before `open`, since it gives the client its account and settings. `open` names the
 * user before it shows the conversations, and `forgetUser` resets that user.
 */
import { type SupportChat } from './contracts';

/** Only now: the client needs native code as soon as it is loaded. */
const load = () => import('react-native-freshchat-sdk');

export const supportChat: SupportChat | undefined = {
  async start({ appId, appKey }) {
    const { Freshchat, FreshchatConfig, FreshchatNotificationConfig } = await load();
    const config = Object.assign(new FreshchatConfig(appId, appKey), { cameraCaptureEnabled: false });
    // `Object.assign` sets the fields on an instance of the library's own class and returns that
    // instance.
    const notifications = Object.assign(new FreshchatNotificationConfig(), {
      priority: FreshchatNotificationConfig.NotificationPriority.PRIORITY_HIGH,
      notificationSoundEnabled: true,
    });
    Freshchat.init(config);
    Freshchat.setNotificationConfig(notifications);
  },
  async open(user) {
    const { Freshchat, FreshchatUser } = await load();
    // People can chat without a name.
    Freshchat.setUser(Object.assign(new FreshchatUser(), user), () => undefined);
    Freshchat.showConversations();
  },
  async forgetUser() {
    const { Freshchat } = await load();
    Freshchat.resetUser();
  },
};
