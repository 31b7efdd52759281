import { AccessibilityInfo } from 'react-native';

import { type Announce } from './contracts';

export const announce: Announce = (text) => AccessibilityInfo.announceForAccessibility(text);
