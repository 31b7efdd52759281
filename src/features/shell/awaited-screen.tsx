import { useAtom } from 'jotai';
import { useEffect, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { awaitedScreenAtom } from '@/services/navigation/open-screen';
import { useCloseWithPage } from '@/services/navigation/use-router';
import { Portal, Spinner, YStack } from '@/ui';
import { NoScreen } from '@/ui/no-screen';
import { overAllOverlays } from '@/ui/overlay-order';
import { useBackToClose } from '@/ui/use-back-press';

/** Milliseconds. A shorter wait isn't noticed, and a spinner would only flicker. */
const PATIENCE = 300;

/** Lies over the old screen while the next one is on its way, so that a second press opens nothing else. */
export function AwaitedScreen() {
  const { LL } = useI18nContext();
  const [awaited, setAwaited] = useAtom(awaitedScreenAtom);
  const stay = () => setAwaited(undefined);
  const isMissing = awaited?.state === 'missing';
  useBackToClose(isMissing, stay);
  useCloseWithPage(isMissing, stay);
  if (!awaited) return null;
  return (
    <Portal zIndex={overAllOverlays}>
      <YStack fullscreen pointerEvents="auto">
        {awaited.state === 'coming' ? (
          <LongWait />
        ) : (
          <NoScreen reason={LL.errors.checkInternetConnection()} onRetry={awaited.retry} onBack={stay} />
        )}
      </YStack>
    </Portal>
  );
}

function LongWait() {
  const [isLong, setIsLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return (
    isLong && (
      <YStack f={1} ai="center" jc="center">
        <Spinner size="large" color="$primary" />
      </YStack>
    )
  );
}
