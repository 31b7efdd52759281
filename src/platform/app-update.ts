import { reloadAppAsync } from 'expo';
import {
  checkForUpdateAsync,
  fetchUpdateAsync,
  isEmbeddedLaunch,
  isEnabled,
  reloadAsync,
  runtimeVersion,
} from 'expo-updates';

import { type AppUpdate } from './contracts';

/** What is downloaded runs as the app's own code, so only builds that can check its signature take any (app.config.ts). */
export const appUpdate: AppUpdate = {
  hasStore: true,
  installedVersion: isEnabled && !isEmbeddedLaunch ? runtimeVersion : null,
  isAvailable: async () => isEnabled && (await checkForUpdateAsync()).isAvailable,
  fetch: async () => void (await fetchUpdateAsync()),
  restart: () => (isEnabled ? reloadAsync() : reloadAppAsync()),
};
