import { type SettingName } from './env-settings';

/** Written out in full, because the bundler puts the values in only then. No build starts while one is missing. */
const values: Record<SettingName, string | undefined> = {
  EXPO_PUBLIC_ENVIRONMENT: process.env.EXPO_PUBLIC_ENVIRONMENT,
  EXPO_PUBLIC_API_URL: process.env.EXPO_PUBLIC_API_URL,
  EXPO_PUBLIC_FIREBASE_API_KEY: process.env.EXPO_PUBLIC_FIREBASE_API_KEY,
  EXPO_PUBLIC_FIREBASE_PROJECT_ID: process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID,
  EXPO_PUBLIC_FIREBASE_DATABASE_URL: process.env.EXPO_PUBLIC_FIREBASE_DATABASE_URL,
  EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET: process.env.EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET,
  EXPO_PUBLIC_THUMBNAIL_URL: process.env.EXPO_PUBLIC_THUMBNAIL_URL,
  EXPO_PUBLIC_GALLERY_DOWNLOAD_URL: process.env.EXPO_PUBLIC_GALLERY_DOWNLOAD_URL,
  EXPO_PUBLIC_SENTRY_DSN: process.env.EXPO_PUBLIC_SENTRY_DSN,
  EXPO_PUBLIC_USER_NAME_DOMAIN: process.env.EXPO_PUBLIC_USER_NAME_DOMAIN,
  EXPO_PUBLIC_SUPPORT_EMAIL: process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
  EXPO_PUBLIC_SUPPORT_CHAT_URL: process.env.EXPO_PUBLIC_SUPPORT_CHAT_URL,
  EXPO_PUBLIC_WEB_SITE_URL: process.env.EXPO_PUBLIC_WEB_SITE_URL,
  EXPO_PUBLIC_WEB_ADMIN_URL: process.env.EXPO_PUBLIC_WEB_ADMIN_URL,
  EXPO_PUBLIC_VIDEO_STILLS_URL: process.env.EXPO_PUBLIC_VIDEO_STILLS_URL,
  EXPO_PUBLIC_ANDROID_STORE_URL: process.env.EXPO_PUBLIC_ANDROID_STORE_URL,
  EXPO_PUBLIC_IOS_STORE_URL: process.env.EXPO_PUBLIC_IOS_STORE_URL,
  EXPO_PUBLIC_SUPPORT_CHAT_APP_ID: process.env.EXPO_PUBLIC_SUPPORT_CHAT_APP_ID,
  EXPO_PUBLIC_SUPPORT_CHAT_APP_KEY: process.env.EXPO_PUBLIC_SUPPORT_CHAT_APP_KEY,
  EXPO_PUBLIC_HEALTH_URL: process.env.EXPO_PUBLIC_HEALTH_URL,
  EXPO_PUBLIC_PREVALIDATED_ORGANIZATIONS: process.env.EXPO_PUBLIC_PREVALIDATED_ORGANIZATIONS,
  EXPO_PUBLIC_DEV_BACKEND: process.env.EXPO_PUBLIC_DEV_BACKEND,
};

const text = (setting: SettingName) => values[setting] ?? '';

const isOnDevBackend = (setting: SettingName) => text(setting).startsWith('/');

/** A phone has no page that could tell: there it is the port of `npm start` on the machine that the phone hangs on. */
const devBackend = text('EXPO_PUBLIC_DEV_BACKEND') || globalThis.document?.location.origin || 'http://127.0.0.1:4300';

const address = (setting: SettingName) =>
  isOnDevBackend(setting) ? (devBackend + text(setting)).replace(/\/$/, '') : text(setting);

const projectId = text('EXPO_PUBLIC_FIREBASE_PROJECT_ID');
const usesFirebaseEmulator = isOnDevBackend('EXPO_PUBLIC_FIREBASE_DATABASE_URL');

/** Where the back end and the outside services are. Addresses of hosts end without a "/". */
export const envConfig = {
  environment: text('EXPO_PUBLIC_ENVIRONMENT'),
  apiBaseUrl: address('EXPO_PUBLIC_API_URL'),
  firebase: {
    apiKey: text('EXPO_PUBLIC_FIREBASE_API_KEY'),
    projectId,
    /** A browser that once failed to reach a web socket doesn't try again, unless the address says that there is no other way. */
    realtimeDbUrl: usesFirebaseEmulator
      ? `${devBackend.replace('http', 'ws')}/?ns=${projectId}-default-rtdb`
      : text('EXPO_PUBLIC_FIREBASE_DATABASE_URL'),
    /** The development back end, when it stands in for Firebase. */
    emulatorUrl: usesFirebaseEmulator ? devBackend : undefined,
  },
  storageBucket: text('EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET'),
  thumbnailWorkerUrl: address('EXPO_PUBLIC_THUMBNAIL_URL'),
  galleryDownloadWorkerUrl: address('EXPO_PUBLIC_GALLERY_DOWNLOAD_URL'),
  /** Any key will do for the development back end. */
  sentryURL: isOnDevBackend('EXPO_PUBLIC_SENTRY_DSN')
    ? address('EXPO_PUBLIC_SENTRY_DSN').replace('://', '://development@')
    : text('EXPO_PUBLIC_SENTRY_DSN'),
  userNameDomain: text('EXPO_PUBLIC_USER_NAME_DOMAIN'),
  supportEmail: text('EXPO_PUBLIC_SUPPORT_EMAIL'),
  supportChatUrl: text('EXPO_PUBLIC_SUPPORT_CHAT_URL'),
  webSiteUrl: address('EXPO_PUBLIC_WEB_SITE_URL'),
  /** Links to folders lead there. It opens them by the same path as the app. */
  webAdminUrl: address('EXPO_PUBLIC_WEB_ADMIN_URL'),
  videoStillsUrl: address('EXPO_PUBLIC_VIDEO_STILLS_URL'),
  /** The app's page in the store of each kind of phone. */
  storeUrls: { android: text('EXPO_PUBLIC_ANDROID_STORE_URL'), ios: text('EXPO_PUBLIC_IOS_STORE_URL') },
  supportChatAccount: {
    appId: text('EXPO_PUBLIC_SUPPORT_CHAT_APP_ID'),
    appKey: text('EXPO_PUBLIC_SUPPORT_CHAT_APP_KEY'),
  },
  healthUrl: address('EXPO_PUBLIC_HEALTH_URL'),
  /** Their reports are checked for missing files before they are sent. */
  prevalidatedOrganizations: text('EXPO_PUBLIC_PREVALIDATED_ORGANIZATIONS').split(','),
};
