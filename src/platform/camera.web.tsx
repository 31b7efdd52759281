import { useEffect, useImperativeHandle, useRef } from 'react';

import { type CameraPermissions, type CameraProps } from './contracts';
import { temporaryAddress } from './temporary-address.web';

export const hasFlash = false;

/** Plain "video/mp4" gives a kind that phones don't play. */
const videoTypes = ['video/mp4;codecs=avc1.42E01F,mp4a.40.2', 'video/mp4;codecs=avc1.42E01F,opus', 'video/webm'];

/** In bits per second, with the sound. */
const USUAL_RATE = 2_500_000;

const stop = (stream: MediaStream | undefined) => stream?.getTracks().forEach((track) => track.stop());

async function getPermission(device: 'camera' | 'microphone') {
  // Some browsers don't tell, but can be asked.
  const status = await navigator.permissions.query({ name: device }).catch(() => undefined);
  return { isGranted: status?.state === 'granted', canAskAgain: status?.state !== 'denied' };
}

export const cameraPermissions: CameraPermissions = {
  get: getPermission,
  async ask(device) {
    try {
      stop(await navigator.mediaDevices.getUserMedia(device === 'camera' ? { video: true } : { audio: true }));
      return { isGranted: true, canAskAgain: true };
    } catch (error) {
      if ((error as DOMException).name !== 'NotAllowedError') throw error;
      return { ...(await getPermission(device)), isGranted: false };
    }
  },
};

type Zoomable = { zoom?: { min: number; max: number } };

/** Fills its parent. */
export function DeviceCamera({ ref, mode, side, zoom, onReady, onFailure }: CameraProps) {
  const view = useRef<HTMLVideoElement>(null);
  const stream = useRef<MediaStream>(undefined);
  const recorder = useRef<MediaRecorder>(undefined);
  const listeners = useRef({ onReady, onFailure });
  listeners.current = { onReady, onFailure };

  useEffect(() => {
    let isOver = false;
    const size = mode === 'video' ? { height: { ideal: 480 } } : { width: { ideal: 1920 }, height: { ideal: 1080 } };
    const facingMode = side === 'front' ? 'user' : 'environment';
    navigator.mediaDevices
      .getUserMedia({ video: { facingMode, ...size }, audio: mode === 'video' })
      .then(async (opened) => {
        if (isOver || !view.current) return stop(opened);
        stream.current = opened;
        view.current.srcObject = opened;
        await view.current.play();
        listeners.current.onReady('zoom' in opened.getVideoTracks()[0]!.getCapabilities());
      })
      .catch((error: unknown) => isOver || listeners.current.onFailure(error));
    return () => {
      isOver = true;
      stop(stream.current);
      stream.current = undefined;
    };
  }, [mode, side]);

  useEffect(() => {
    const track = stream.current?.getVideoTracks()[0];
    const range = (track?.getCapabilities() as Zoomable | undefined)?.zoom;
    if (!track || !range) return;
    // Twice the smallest at most, as on phones.
    const wanted = Math.min(range.min * (1 + zoom), range.max);
    track
      .applyConstraints({ advanced: [{ zoom: wanted } as MediaTrackConstraintSet] })
      .catch(listeners.current.onFailure);
  }, [zoom]);

  useImperativeHandle(ref, () => ({
    async takePhoto() {
      const { videoWidth: width, videoHeight: height } = view.current!;
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width, height });
      canvas.getContext('2d')!.drawImage(view.current!, 0, 0);
      const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9));
      if (!content) throw new Error('No image captured');
      return { uri: temporaryAddress(content, 'photo.jpg'), width, height };
    },
    record({ seconds, bytes }) {
      const mimeType = videoTypes.find((type) => MediaRecorder.isTypeSupported(type));
      const bitsPerSecond = bytes && Math.min(USUAL_RATE, (bytes * 8) / seconds / 1.2);
      const running = new MediaRecorder(stream.current!, { mimeType, bitsPerSecond });
      recorder.current = running;
      const parts: Blob[] = [];
      return new Promise((resolve, reject) => {
        const end = setTimeout(() => running.stop(), seconds * 1000);
        running.ondataavailable = ({ data }) => {
          parts.push(data);
          // Browsers keep to the rate only roughly. There must be room for what comes until the end.
          const size = parts.reduce((sum, part) => sum + part.size, 0);
          if (bytes && size + data.size * 2 > bytes && running.state === 'recording') running.stop();
        };
        running.onerror = () => reject(new Error('Failed to save video'));
        running.onstop = () => {
          clearTimeout(end);
          const type = running.mimeType.split(';')[0]!;
          const content = new Blob(parts, { type });
          // Who stops at once has recorded nothing.
          if (content.size === 0) return reject(new Error('Nothing was recorded'));
          resolve(temporaryAddress(content, `video.${type.split('/')[1]}`));
        };
        running.start(bytes && 1000);
      });
    },
    stop: () => recorder.current?.stop(),
  }));

  return (
    <video
      ref={view}
      muted
      playsInline
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}
