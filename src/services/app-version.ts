import { nativeApplicationVersion } from 'expo-application';
import Constants from 'expo-constants';

/** As people know it. A browser knows it only from the build. */
export const appVersion = nativeApplicationVersion ?? Constants.expoConfig?.version ?? '';
