import { type Capture } from '@/services/files/capture-result';
import { Spinner, Text, YStack } from '@/ui';

import { cameraTexts } from './camera-texts';
import { PhotoCamera } from './photo-camera';
import { useCameraPermission } from './use-camera-permission';
import { VideoCamera } from './video-camera';

interface Props {
  mode: Capture['kind'];
  side?: 'front' | 'back';
  hasWatermark?: boolean;
  isSelfie?: boolean;
  /** The most that a video may have. */
  maxBytes?: number;
  onUse: (capture: Capture) => void;
  onClose: () => void;
  /** Called when another screen opens before anything was taken. */
  onLeft?: () => void;
}

/** The camera as a part of any screen or dialog; it fills its parent. */
export function Camera({
  mode,
  side = 'back',
  hasWatermark = false,
  isSelfie = false,
  maxBytes,
  onUse,
  onClose,
  onLeft,
}: Props) {
  const permission = useCameraPermission(mode === 'video', onClose);
  return (
    <YStack f={1} bg="black">
      {permission.state === 'asking' && (
        <YStack f={1} ai="center" jc="center" gap="$tw4">
          <Spinner size="large" />
          <Text color="$shade0">{cameraTexts.asking[permission.device]}</Text>
        </YStack>
      )}
      {permission.state === 'granted' &&
        (mode === 'video' ? (
          <VideoCamera maxBytes={maxBytes} onUse={onUse} onClose={onClose} onLeft={onLeft} />
        ) : (
          <PhotoCamera
            initialSide={side}
            hasWatermark={hasWatermark}
            isSelfie={isSelfie}
            onUse={onUse}
            onClose={onClose}
            onLeft={onLeft}
          />
        ))}
    </YStack>
  );
}
