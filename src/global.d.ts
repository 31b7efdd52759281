/// <reference types="expo/types/metro-require" />

declare module 'expo-router/entry';

declare module 'react-native-freshchat-sdk' {
  export class FreshchatConfig {
    constructor(appId: string, appKey: string);
    cameraCaptureEnabled: boolean;
  }

  export class FreshchatNotificationConfig {
    static readonly NotificationPriority: { PRIORITY_HIGH: number };
    priority: number;
    notificationSoundEnabled: boolean;
  }

  export class FreshchatUser {
    firstName: string | null;
    lastName: string | null;
    email: string | null;
    phone: string | null;
  }

  export const Freshchat: {
    init(config: FreshchatConfig): void;
    setNotificationConfig(config: FreshchatNotificationConfig): void;
    setUser(user: FreshchatUser, onError: (error: unknown) => void): void;
    resetUser(): void;
    showConversations(): void;
  };
}
