import { useCallback, useSyncExternalStore } from 'react';

import { afterFrame } from './after-frame';
import { type UseOutcome } from './contracts';

/** All that wait for a frame are told together, and so drawn at once. */
const waiting = new Set<() => void>();

function tellAfterFrame(notify: () => void) {
  if (waiting.size === 0) {
    afterFrame(() => {
      const all = [...waiting];
      waiting.clear();
      all.forEach((one) => one());
    });
  }
  waiting.add(notify);
}

export const useOutcome: UseOutcome = (follow, read) => {
  const followLater = useCallback(
    (notify: () => void) => {
      const stop = follow(() => tellAfterFrame(notify));
      return () => {
        waiting.delete(notify);
        stop();
      };
    },
    [follow],
  );
  return useSyncExternalStore(followLater, read);
};
