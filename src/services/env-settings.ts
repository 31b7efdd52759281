/**
 * Lists the settings with the pattern each value must match, and finds the first one that breaks
 * its pattern. Forms used by several settings stand first as constants. `findFaultySetting` goes
 * through the table in its written order and ends its message with `means`. A missing value is
 * tested as an empty text, so a setting is optional exactly when its pattern accepts that.
 */
const name = String.raw`[\w.-]+`;
const address = {
  form: new RegExp(`^(/|https://${name}(:\\d+)?)$`),
  means: 'an https address without a path, or "/" for the development back end',
};
/**
 * Takes a path or query too, but not "/", so these pages can't lie on the development back end.
 */
const page = { form: /^https:\/\/\S+$/, means: 'an https address' };
/**
 * The question mark after the group is what lets the empty value through.
 */
const chatKey = {
  form: /^([\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12})?$/i,
  means: 'a UUID of the Freshchat account, or nothing when phones open the address of the support chat, too',
};
/**
 * One visible character is enough, but spaces alone fail.
 */
const text = { form: /\S/, means: 'a text' };

/**
 * Every setting of the app, with the form that its value must have. A value that begins with "/" lies on the
 * development back end.
 */
export const envSettings = {
  EXPO_PUBLIC_ENVIRONMENT: { form: /^\w+$/, means: 'the name under which errors are reported, like "production"' },
  EXPO_PUBLIC_API_URL: address,
  EXPO_PUBLIC_FIREBASE_API_KEY: text,
  EXPO_PUBLIC_FIREBASE_PROJECT_ID: text,
  EXPO_PUBLIC_FIREBASE_DATABASE_URL: address,
  EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET: { form: new RegExp(`^gs://${name}$`), means: '"gs://" and the bucket\'s name' },
  EXPO_PUBLIC_THUMBNAIL_URL: address,
  EXPO_PUBLIC_GALLERY_DOWNLOAD_URL: {
    form: new RegExp(`^(https://${name}(:\\d+)?)?/gallery/download$`),
    means: 'an https address with the path "/gallery/download"',
  },
  EXPO_PUBLIC_SENTRY_DSN: {
    form: new RegExp(`^(https://\\w+@${name}(:\\d+)?)?/\\d+$`),
    means: 'the address key of the error-reporting project, like "https://key@host/1"',
  },
  EXPO_PUBLIC_USER_NAME_DOMAIN: {
    form: new RegExp(`^${name}$`),
    means: 'the e-mail domain under which Firebase holds the accounts with a user name',
  },
  EXPO_PUBLIC_SUPPORT_EMAIL: { form: new RegExp(`^[^\\s@]+@${name}$`), means: 'an e-mail address' },
  EXPO_PUBLIC_SUPPORT_CHAT_URL: page,
  EXPO_PUBLIC_WEB_SITE_URL: address,
  EXPO_PUBLIC_WEB_ADMIN_URL: address,
  EXPO_PUBLIC_VIDEO_STILLS_URL: address,
  EXPO_PUBLIC_ANDROID_STORE_URL: page,
  EXPO_PUBLIC_IOS_STORE_URL: page,
  EXPO_PUBLIC_SUPPORT_CHAT_APP_ID: chatKey,
  EXPO_PUBLIC_SUPPORT_CHAT_APP_KEY: chatKey,
  EXPO_PUBLIC_HEALTH_URL: {
    form: new RegExp(`^(https://${name}(:\\d+)?)?/health$`),
    means: 'an https address with the path "/health"',
  },
  EXPO_PUBLIC_PREVALIDATED_ORGANIZATIONS: {
    form: /^([\w-]+(,[\w-]+)*)?$/,
    means:
      "the ids of the organisations whose reports are sent only when all their files are there, with ',' between them",
  },
  EXPO_PUBLIC_DEV_BACKEND: {
    form: new RegExp(`^(https?://${name}(:\\d+)?)?$`),
    means: 'the address of the development back end without a path, or nothing when it serves the app itself',
  },
} satisfies Record<string, { form: RegExp; means: string }>;

/**
 * `satisfies` keeps the exact keys. With a plain `Record<string, …>` annotation this would be
 * `string`, and the record in `env-config` would no longer have to list every setting.
 */
export type SettingName = keyof typeof envSettings;

/** One line on the first setting that is missing or wrong. */
export function findFaultySetting(environment: Record<string, string | undefined>): string | undefined {
  for (const [setting, { form, means }] of Object.entries(envSettings)) {
    const value = environment[setting] ?? '';
    // The patterns carry no `g` flag, so `test` remembers no position and one pattern can serve
    // several settings.
    if (!form.test(value)) {
      return `The setting ${setting} is ${value ? `"${value}"` : 'missing'}. It must be ${means}.`;
    }
  }
  return undefined;
}
