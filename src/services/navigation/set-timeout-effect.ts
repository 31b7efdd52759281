import { useCallback, useEffect, useRef } from 'react';

/** A timer that doesn't outlive the component: the one started last is cancelled when the component goes. */
export function useSetTimeoutEffect() {
  const timeoutRef = useRef<ReturnType<typeof setTimeout> | null>(null);

  const start = useCallback((callback: () => void, delay: number) => {
    timeoutRef.current = setTimeout(callback, delay);
  }, []);

  useEffect(
    () => () => {
      if (timeoutRef.current !== null) {
        clearTimeout(timeoutRef.current);
      }
    },
    [],
  );

  return { setTimeout: start, timeoutRef };
}
