import { useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { type Href } from '@/services/navigation/href';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** What the camera made. */
export interface Capture {
  kind: 'photo' | 'video';
  /** Temporary: `storeCapture` puts the file in its place. */
  uri: string;
  /** ISO 8601 text. */
  capturedAt: string;
}

interface CameraRequest {
  /** The address of the screen that asks. Nobody else takes its photos. */
  requester: string;
  /** Which of the requester's slots it is for, from 0. */
  slot?: number;
  mode: Capture['kind'];
  side?: 'front' | 'back';
  /** Writes the time and the position on the photo. */
  hasWatermark?: boolean;
  /** Leaves out what a selfie doesn't need. */
  isSelfie?: boolean;
}

/** The address of the camera's screen. What it makes comes through `useCapture`. */
export const cameraHref = ({ requester, slot, mode, side, hasWatermark, isSelfie }: CameraRequest): Href => ({
  pathname: '/camera',
  query: {
    previousScreen: slot ? `${requester}#${slot}` : requester,
    ...{ mode, orientation: side, watermark: hasWatermark, isSelfie },
  },
});

const captureAtom = personalCell<(Capture & { requester: string }) | null>(null);

/** To be called before the camera's screen goes. */
export const handOverCapture = (requester: string, capture: Capture): void =>
  rootStateStore.set(captureAtom, { ...capture, requester });

/** Told once of each photo and video that was made for the requester, also when it appears only afterwards. */
export function useCapture(requester: string, onCapture: (capture: Capture, slot: number) => void): void {
  const waiting = useAtomValue(captureAtom, { store: rootStateStore });
  useEffect(() => {
    const [name, slot = 0] = waiting?.requester.split('#') ?? [];
    // Another effect may have taken it since the screen was drawn.
    if (!waiting || name !== requester || rootStateStore.get(captureAtom) !== waiting) return;
    rootStateStore.set(captureAtom, null);
    onCapture(waiting, Number(slot));
  }, [waiting, requester, onCapture]);
}
