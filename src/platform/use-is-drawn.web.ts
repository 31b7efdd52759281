import { startTransition, useEffect, useState } from 'react';

import { type UseIsDrawn } from './contracts';

/** React goes on with deferred work at once, and the browser would show the first drawing only when that has ended. */
export const useIsDrawn: UseIsDrawn = () => {
  const [isDrawn, setIsDrawn] = useState(false);
  useEffect(() => {
    let afterFrame: ReturnType<typeof setTimeout>;
    // This runs just before the frame is drawn, and a timer that it sets after that.
    const frame = requestAnimationFrame(() => {
      afterFrame = setTimeout(() => startTransition(() => setIsDrawn(true)));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(afterFrame);
    };
  }, []);
  return isDrawn;
};
