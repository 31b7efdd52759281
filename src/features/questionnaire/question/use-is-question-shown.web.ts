import { startTransition, useEffect, useState } from 'react';

/** React goes on with deferred work at once, and the browser would show the question only when that has ended. */
export function useIsQuestionShown() {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    let afterFrame: ReturnType<typeof setTimeout>;
    // This runs just before the frame is drawn, and a timer that it sets after that.
    const frame = requestAnimationFrame(() => {
      afterFrame = setTimeout(() => startTransition(() => setIsShown(true)));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(afterFrame);
    };
  }, []);
  return isShown;
}
