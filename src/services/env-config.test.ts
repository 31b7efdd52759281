/*
 * Checks the settings at three points: the table of forms on plain objects, the Expo command in a
 * child process, and the addresses that `envConfig` builds. The values in `.env` are the base for
 * each of them. `configFor` loads a fresh `envConfig` for the settings it is given.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { parseEnv } from 'node:util';

import { findFaultySetting } from './env-settings';

const development = parseEnv(readFileSync('.env', 'utf8')) as Record<string, string>;
/**
 * Settings that aren't named here keep their development value.
 */
const production = {
  ...development,
  EXPO_PUBLIC_API_URL: 'https://api.tavelo.test',
  EXPO_PUBLIC_FIREBASE_DATABASE_URL: 'https://tavelo.region.database.test',
  EXPO_PUBLIC_GALLERY_DOWNLOAD_URL: 'https://files.tavelo.test/gallery/download',
  EXPO_PUBLIC_SENTRY_DSN: 'https://0a1b@reports.tavelo.test/12',
};

/** The settings are read when the module is loaded. */
async function configFor(settings: Record<string, string>) {
  // A second call within one test lays its settings over those of the first, as the old
  // environment returns only after the test.
  jest.replaceProperty(process, 'env', { ...process.env, ...settings });
  // Otherwise a second import would return the module already loaded, with the addresses of the
  // earlier settings.
  jest.resetModules();
  return (await import('./env-config')).envConfig;
}

afterEach(() => jest.restoreAllMocks());

test('settings that are in order pass, and a fault is named', () => {
  expect(findFaultySetting(development)).toBeUndefined();
  expect(findFaultySetting(production)).toBeUndefined();
  expect(findFaultySetting({ ...production, EXPO_PUBLIC_SUPPORT_EMAIL: undefined })).toMatch(
    /SUPPORT_EMAIL is missing/,
  );
  expect(findFaultySetting({ ...production, EXPO_PUBLIC_API_URL: 'https://a.test/v1' })).toMatch(/API_URL is "https:/);
});

test('a wrong setting stops Expo with one line', () => {
  const { status, stderr } = spawnSync(process.execPath, ['node_modules/expo/bin/cli', 'config'], {
    env: { ...process.env, EXPO_PUBLIC_API_URL: 'nowhere' },
    encoding: 'utf8',
  });
  expect(status).toBe(1);
  // Without flags the dot stops at a line break and `$` means the very end, so a second line of
  // output fails the match.
  expect(stderr.trim()).toMatch(/^The setting EXPO_PUBLIC_API_URL is "nowhere".*$/);
});

test('addresses that begin with "/" lie on the development back end, the others stay', async () => {
  const local = await configFor({ ...development, EXPO_PUBLIC_DEV_BACKEND: 'http://127.0.0.1:4310' });
  expect(local).toMatchObject({
    apiBaseUrl: 'http://127.0.0.1:4310',
    firebase: { emulatorUrl: 'http://127.0.0.1:4310' },
    galleryDownloadWorkerUrl: 'http://127.0.0.1:4310/gallery/download',
    sentryURL: 'http://development@127.0.0.1:4310/1',
  });
  expect(await configFor(production)).toMatchObject({
    apiBaseUrl: production.EXPO_PUBLIC_API_URL,
    firebase: { realtimeDbUrl: production.EXPO_PUBLIC_FIREBASE_DATABASE_URL, emulatorUrl: undefined },
    sentryURL: production.EXPO_PUBLIC_SENTRY_DSN,
  });
});
