import { useEffect, useState } from 'react';

import { cameraPermissions } from '@/platform/camera';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useEvent, useToastController } from '@/ui';

import { cameraTexts } from './camera-texts';

type Device = 'camera' | 'microphone';
type Permission = { state: 'checking' } | { state: 'asking'; device: Device } | { state: 'granted' };

/** Asks for what the camera needs. Without it the person is told, and `onRefused` takes them away. */
export function useCameraPermission(needsSound: boolean, onRefused: () => void): Permission {
  const [permission, setPermission] = useState<Permission>({ state: 'checking' });
  const toast = useToastController();

  const refuse = useEvent((message: string) => {
    onRefused();
    toast.show(message, { preset: 'error' });
  });

  useEffect(() => {
    let isGone = false;

    async function ask(device: Device): Promise<boolean> {
      const before = await cameraPermissions.get(device);
      if (before.isGranted || isGone) return true;
      setPermission({ state: 'asking', device });
      try {
        const { isGranted } = await cameraPermissions.ask(device);
        if (!isGranted && !isGone) refuse(cameraTexts[before.canAskAgain ? 'denied' : 'deniedForGood'][device]);
        return isGranted;
      } catch (error) {
        observabilitySentry.logError(error);
        if (!isGone) refuse(cameraTexts[before.canAskAgain ? 'notAsked' : 'deniedForGood'][device]);
        return false;
      }
    }

    async function askForAll() {
      const isReady = (await ask('camera')) && (!needsSound || (await ask('microphone')));
      if (isReady && !isGone) setPermission({ state: 'granted' });
    }

    void askForAll();
    return () => {
      isGone = true;
    };
  }, [needsSound, refuse]);

  return permission;
}
