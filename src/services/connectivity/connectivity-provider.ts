import { onlineManager } from '@tanstack/react-query';
import { useAtomValue, useSetAtom } from 'jotai';
import { useEffect, useLayoutEffect } from 'react';

import { authState } from '@/services/session/auth-state';

import { enableOfflineModeAtom, isOfflineModeManuallyEnabledAtom } from './connectivity-state';
import { useHasInternetConnection } from './use-connectivity';

// Offline mode alone decides whether the query cache is online; its own listener to the browser's events would
// switch it on again while the person works offline by choice.
onlineManager.setEventListener(() => undefined);

/** While the session is being set up, queries keep the flag they had. */
export function useOfflineModeQueryEffect() {
  const status = useAtomValue(authState.status);
  const isOffline = useAtomValue(enableOfflineModeAtom);

  useEffect(() => {
    if (status !== 'initializing') {
      onlineManager.setOnline(!isOffline);
    }
  }, [status, isOffline]);
}

/** Offline mode follows the network, except that one switched on by hand stays when the network returns. */
export function useAutoOfflineModeEffect() {
  const hasInternetConnection = useHasInternetConnection();
  const isManual = useAtomValue(isOfflineModeManuallyEnabledAtom);
  const setOffline = useSetAtom(enableOfflineModeAtom);

  // Before anybody sees a screen that knows of the network, but still has the old mode.
  useLayoutEffect(() => {
    if (!hasInternetConnection) {
      setOffline(true);
    } else if (!isManual) {
      setOffline(false);
    }
  }, [hasInternetConnection, isManual, setOffline]);
}

export function ConnectivityProvider() {
  useOfflineModeQueryEffect();
  useAutoOfflineModeEffect();
  return null;
}
