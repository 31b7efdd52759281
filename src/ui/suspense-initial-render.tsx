import { type ComponentType, type PropsWithChildren, type ReactNode, useEffect, useState } from 'react';

interface Options {
  /** Milliseconds from mounting until the content is drawn. */
  delay?: number;
  /** Waits for its turn in one queue of the whole app. */
  exclusive?: boolean;
  /** Drawn until then. */
  fallback?: ReactNode;
}

/** The starts of the exclusive instances that wait, the running one first. */
const queue: (() => void)[] = [];

function leaveQueue(start: () => void) {
  const place = queue.indexOf(start);
  if (place >= 0) {
    queue.splice(place, 1);
  }
  if (place === 0) {
    queue[0]?.();
  }
}

export function useSuspenseInitialRender(delay = 100, exclusive = false) {
  const [isReady, setIsReady] = useState(false);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const start = () => {
      timer = setTimeout(() => {
        setIsReady(true);
        leaveQueue(start);
      }, delay);
    };

    if (!exclusive || queue.push(start) === 1) {
      start();
    }
    return () => {
      clearTimeout(timer);
      leaveQueue(start);
    };
  }, [delay, exclusive]);

  return isReady;
}

/** Draws its content a little later, so that the screen around it appears first. */
export function SuspenseInitialRender({ children, delay, exclusive, fallback = null }: PropsWithChildren<Options>) {
  return useSuspenseInitialRender(delay, exclusive) ? children : fallback;
}

export function withSuspenseInitialRender<Props extends object>(Content: ComponentType<Props>, options: Options = {}) {
  return function DeferredContent(props: Props) {
    return (
      <SuspenseInitialRender {...options}>
        <Content {...props} />
      </SuspenseInitialRender>
    );
  };
}
