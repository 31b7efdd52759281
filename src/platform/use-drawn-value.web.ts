import { startTransition, useEffect, useState } from 'react';

import { type UseDrawnValue } from './contracts';

/** React goes on with deferred work at once, and the browser would show the rest only when that has ended. */
export const useDrawnValue: UseDrawnValue = <Value>(value: Value) => {
  const [drawn, setDrawn] = useState<Value>();
  useEffect(() => {
    let afterFrame: ReturnType<typeof setTimeout>;
    // This runs just before the frame is drawn, and a timer that it sets after that.
    const frame = requestAnimationFrame(() => {
      afterFrame = setTimeout(() => startTransition(() => setDrawn(() => value)));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(afterFrame);
    };
  }, [value]);
  return drawn;
};
