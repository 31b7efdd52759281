import { setStringAsync } from 'expo-clipboard';

/** Fails when the device refuses: some only answer that they do. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The device copied nothing');
}
