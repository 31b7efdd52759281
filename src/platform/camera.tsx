import { Camera, CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { Platform, StyleSheet } from 'react-native';

import { type CameraPermissions, type CameraProps } from './contracts';

export const hasFlash = true;

const requests = {
  camera: { get: Camera.getCameraPermissionsAsync, ask: Camera.requestCameraPermissionsAsync },
  microphone: { get: Camera.getMicrophonePermissionsAsync, ask: Camera.requestMicrophonePermissionsAsync },
};

async function read(request: typeof Camera.getCameraPermissionsAsync) {
  const { granted, canAskAgain } = await request();
  return { isGranted: granted, canAskAgain };
}

export const cameraPermissions: CameraPermissions = {
  get: (device) => read(requests[device].get),
  ask: (device) => read(requests[device].ask),
};

/** Fills its parent. */
export function DeviceCamera({ ref, mode, side, flash, zoom, onReady, onFailure }: CameraProps) {
  const view = useRef<CameraView>(null);

  useImperativeHandle(ref, () => ({
    async takePhoto() {
      const photo = await view.current?.takePictureAsync({ quality: 0.9 });
      if (!photo) throw new Error('No image captured');
      return photo;
    },
    async record({ seconds, bytes }) {
      // Only iPhones ask for the codec.
      const video = await view.current?.recordAsync({ maxDuration: seconds, maxFileSize: bytes, codec: 'hvc1' });
      if (!video) throw new Error('Failed to save video');
      return video.uri;
    },
    stop: () => view.current?.stopRecording(),
  }));

  return (
    <CameraView
      // An iPhone tells only once for each view that it is ready. On Android, the end of the old view could take the camera
      // from the new one.
      key={Platform.OS === 'ios' ? side : undefined}
      ref={view}
      style={StyleSheet.absoluteFill}
      mode={mode === 'video' ? 'video' : 'picture'}
      facing={side}
      flash={flash}
      zoom={zoom}
      videoQuality="480p"
      onCameraReady={() => onReady(true)}
      onMountError={({ message }) => onFailure(new Error(message))}
    />
  );
}
