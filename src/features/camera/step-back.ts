import { createContext, type RefObject, useContext, useEffect } from 'react';

import { useEvent } from '@/ui';

/** What Back and Escape do within the camera. Without anything there, they close it. */
export const StepBackContext = createContext<RefObject<(() => void) | undefined>>({ current: undefined });

export function useStepBack(isActive: boolean, onBack: () => void) {
  const stepBack = useContext(StepBackContext);
  const goBack = useEvent(onBack);
  useEffect(() => {
    if (!isActive) return;
    stepBack.current = goBack;
    return () => void (stepBack.current = undefined);
  }, [isActive, stepBack, goBack]);
}
