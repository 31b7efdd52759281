// Lets this file import TypeScript.
import 'tsx/cjs';

import { type ConfigContext } from 'expo/config';

import { findFaultySetting } from './src/services/env-settings';

/** Adds nothing to app.json: stops the start or the build when a setting is missing or wrong. */
export default ({ config }: ConfigContext) => {
  // Expo also reads this before it has read the .env files.
  const fault = process.env.__EXPO_ENV_LOADED && findFaultySetting(process.env);
  if (fault) {
    console.error(fault);
    process.exit(1);
  }
  return config;
};
