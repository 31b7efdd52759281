import { Activity, memo, type PropsWithChildren, useDeferredValue } from 'react';

import { useIsInFront } from '@/platform/use-is-in-front';
import { isWeb } from '@/ui';

/** Whether the screen has its size: a browser takes it from those that lie under another one, phones don't. */
export function useHasSize(): boolean {
  const isFocused = useIsInFront();
  return isFocused || !isWeb;
}

const Still = memo(
  ({ children }: PropsWithChildren<{ isAwake: boolean }>) => children,
  (_, { isAwake }) => !isAwake,
);

/**
 * Lets a virtual list rest while it has no size: it would find room for all of its rows and draw them. It wakes up as it
 * was, and takes new rows after that.
 */
export function ListRest({ children }: PropsWithChildren) {
  const hasSize = useHasSize();
  const isAwake = useDeferredValue(hasSize) && hasSize;
  return (
    <Activity mode={hasSize ? 'visible' : 'hidden'}>
      <Still isAwake={isAwake}>{children}</Still>
    </Activity>
  );
}
