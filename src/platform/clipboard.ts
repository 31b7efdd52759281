import { setStringAsync } from 'expo-clipboard';

import { type CopyText } from './contracts';

export const copyText: CopyText = async (text) => void (await setStringAsync(text));
