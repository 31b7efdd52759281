// Lets this file import TypeScript.
import 'tsx/cjs';

import { type ConfigContext } from 'expo/config';

import { findFaultySetting } from './src/services/env-settings';

/**
 * Where phones get new versions without their store. The app runs what it downloads, so it takes only what is signed with
 * the key of this certificate; a build without one takes nothing.
 */
function getUpdates({ UPDATES_URL: url, UPDATES_CERTIFICATE: codeSigningCertificate }: NodeJS.ProcessEnv) {
  if (!url || !codeSigningCertificate) return { enabled: false };
  const codeSigningMetadata = { keyid: 'main', alg: 'rsa-v1_5-sha256' } as const;
  // The app asks by itself, when the reports of the phone are safe.
  return { url, checkAutomatically: 'NEVER' as const, codeSigningCertificate, codeSigningMetadata };
}

/** Stops the start or the build when a setting is missing or wrong. */
export default ({ config }: ConfigContext) => {
  // Expo also reads this before it has read the .env files.
  const fault = process.env.__EXPO_ENV_LOADED && findFaultySetting(process.env);
  if (fault) {
    console.error(fault);
    process.exit(1);
  }
  return { ...config, runtimeVersion: { policy: 'appVersion' }, updates: getUpdates(process.env) };
};
