import { File } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';

import { type FetchForOtherApp } from './contracts';
import { failingAs } from './download-error';
import { endRun, fetchFile, startRun, withoutSpecialSigns } from './fetched-files';

/** Android's flag that lets the other app read the file. */
const GRANT_READ = 1;

async function view(file: File, type: string | undefined): Promise<boolean> {
  try {
    await startActivityAsync('android.intent.action.VIEW', { data: file.contentUri, type, flags: GRANT_READ });
    return true;
  } catch {
    return false;
  }
}

export const fetchForOtherApp: FetchForOtherApp = async ({ name, type, ...request }) => {
  const run = await failingAs('storage', async () => startRun('opened'));
  const file = new File(run, withoutSpecialSigns(name));
  try {
    await fetchFile(request, file);
  } catch (error) {
    endRun(run);
    throw error;
  }
  return async () => {
    // An app that doesn't show such files may still keep or send them.
    if (Platform.OS !== 'android' || !(await view(file, type))) await shareAsync(file.uri, { mimeType: type });
  };
};
