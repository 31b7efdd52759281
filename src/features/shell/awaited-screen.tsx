import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';

import { isScreenAwaitedAtom } from '@/services/navigation/open-screen';
import { Portal, Spinner, YStack } from '@/ui';
import { overAllOverlays } from '@/ui/overlay-order';

/** Milliseconds. A shorter wait isn't noticed, and a spinner would only flicker. */
const PATIENCE = 300;

/** Lies over the old screen while the next one is on its way, so that a second press opens nothing else. */
export function AwaitedScreen() {
  return useAtomValue(isScreenAwaitedAtom) && <Wait />;
}

function Wait() {
  const [isLong, setIsLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return (
    <Portal zIndex={overAllOverlays}>
      <YStack fullscreen ai="center" jc="center" pointerEvents="auto">
        {isLong && <Spinner size="large" color="$primary" />}
      </YStack>
    </Portal>
  );
}
