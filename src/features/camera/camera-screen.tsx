import { useEffect } from 'react';

import { handOverCapture } from '@/services/files/capture-result';
import { goBackTo, useLeaveInFront, useRouter } from '@/services/navigation/use-router';

import { Camera } from './camera';

/** The camera as a screen of its own, at the address that `cameraHref` gives. */
export function CameraScreen() {
  const { query } = useRouter();
  const leaveInFront = useLeaveInFront();
  const requester = [query.previousScreen].flat()[0] ?? '';
  const back = () => goBackTo(requester.replace(/#\d+$/, ''));

  useEffect(() => {
    // Opened by its address alone: no screen waits for a photo.
    if (!requester) goBackTo('');
  }, [requester]);

  if (!requester) return null;
  return (
    <Camera
      mode={query.mode === 'video' ? 'video' : 'photo'}
      side={query.orientation === 'front' ? 'front' : 'back'}
      hasWatermark={query.watermark === 'true'}
      isSelfie={query.isSelfie === 'true'}
      onClose={back}
      onUse={(capture) => {
        handOverCapture(requester, capture);
        leaveInFront(back);
      }}
    />
  );
}
