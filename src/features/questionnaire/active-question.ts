import { useCallback, useSyncExternalStore } from 'react';

import { activeQuestionIndexAtom } from '@/audits/answering/questionnaire-state';
import { rootStateStore } from '@/services/stores/root-state-store';

export const getActiveIndex = () => rootStateStore.get(activeQuestionIndexAtom);
export const setActiveIndex = (index: number) => rootStateStore.set(activeQuestionIndexAtom, index);
export const followActiveIndex = (notify: () => void) => rootStateStore.sub(activeQuestionIndexAtom, notify);

/** Draws only when the answer changes, not at every step through the audit. */
export function useIsActiveQuestion(position: number): boolean {
  return useSyncExternalStore(
    followActiveIndex,
    useCallback(() => getActiveIndex() === position, [position]),
  );
}
