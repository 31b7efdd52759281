/*
 * Hands the file to Expo under the given name alone.
 */
import { loadAsync } from 'expo-font';

import { type FontFile } from './font-files';

export const loadFont = (name: string, { file }: FontFile) => loadAsync(name, file);
