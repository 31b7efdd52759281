import { atom, useAtomValue } from 'jotai';
import { AccessibilityInfo } from 'react-native';

import { useIsInFront } from './use-is-in-front';

/** Where a pose is worked out. Between them lie straight ways, too short to be seen. */
export const moments = Array.from({ length: 41 }, (_, place) => place / 40);

/** Also until the system has told. */
const isLessWantedAtom = atom(true);
isLessWantedAtom.onMount = (set) => {
  void AccessibilityInfo.isReduceMotionEnabled().then(set);
  const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', set);
  return () => subscription.remove();
};

/** Whether what moves for its looks may do so now: its screen is in front, and the person wants no less motion. */
export function useMayMove(): boolean {
  const isInFront = useIsInFront();
  return !useAtomValue(isLessWantedAtom) && isInFront;
}
