import { useAtom, useStore } from 'jotai';
import SwitchCamera from 'lucide-react-native/icons/switch-camera';
import Zap from 'lucide-react-native/icons/zap';
import ZapOff from 'lucide-react-native/icons/zap-off';
import { useRef, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { DeviceCamera, hasFlash } from '@/platform/camera';
import { type CameraHandle, type CapturedPhoto } from '@/platform/contracts';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Capture } from '@/services/files/capture-result';
import { getMediaQuality, type MediaQuality, MediaQualityMap } from '@/services/files/media-quality';
import { locationAtom } from '@/services/location/location-state';
import { useLocationController } from '@/services/location/use-location-controller';
import { Circle, color, Spinner, useToastController, View, XStack, YStack } from '@/ui';
import { chosenState } from '@/ui/pressable';
import { useCloseWithScreen } from '@/ui/use-close-with-screen';

import { CameraBackButton, RoundButton, ZoomLabel } from './camera-controls';
import { CameraResolutionPicker } from './camera-resolution-picker';
import { ImageAnnotation } from './image-annotation';
import { PinchSurface, usePinchZoom } from './pinch-zoom';
import { shouldShowMediaQualitySelectorAtom, useCameraSettings } from './use-camera-settings';
import { getWatermark } from './watermark';

/** The size of photos: the person's choice, where the organisation leaves it to them. */
function useQuality() {
  const { isDefault, resolution, setResolution } = useCameraSettings();
  const [shouldAsk, setShouldAsk] = useAtom(shouldShowMediaQualitySelectorAtom);
  // While this camera is open it holds, whatever the organisation says.
  const [chosen, setChosen] = useState<MediaQuality>();
  const [isOpen, setIsOpen] = useState<boolean>();
  const quality = chosen ?? getMediaQuality(resolution);

  return {
    size: MediaQualityMap[quality ?? 'large'],
    picker: {
      quality,
      isOpen: isOpen ?? (shouldAsk && !isDefault),
      onOpenChange: setIsOpen,
      onSelect(next: MediaQuality) {
        setChosen(next);
        setShouldAsk(false);
        if (!isDefault) setResolution(next);
      },
    },
  };
}

/** Keeps the round button in the middle. */
const PlaceHolder = () => <View w={44} />;

interface Props {
  initialSide: 'front' | 'back';
  hasWatermark: boolean;
  isSelfie: boolean;
  onUse: (capture: Capture) => void;
  onClose: () => void;
  onLeft?: () => void;
}

/** Takes a photo, lets the person draw and write on it, and hands it over. */
export function PhotoCamera({ initialSide, hasWatermark, isSelfie, onUse, onClose, onLeft }: Props) {
  const { LL } = useI18nContext();
  const camera = useRef<CameraHandle>(null);
  const [side, setSide] = useState(initialSide);
  const [flash, setFlash] = useState<'on' | 'off'>('off');
  const [isReady, setIsReady] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const [taken, setTaken] = useState<{ photo: CapturedPhoto; watermark?: string; capturedAt: string }>();
  const { zoom, pinchHandlers } = usePinchZoom();
  const { size, picker } = useQuality();
  const { bottom } = useSafeAreaInsets();
  const store = useStore();
  const toast = useToastController();
  useLocationController();
  useCloseWithScreen(!taken && !isBusy, () => onLeft?.());

  const fail = (message: string, error: unknown) => {
    observabilitySentry.logError(error);
    toast.show(message, { preset: 'error' });
  };

  const takePhoto = async () => {
    if (!camera.current) return;
    setIsBusy(true);
    try {
      const photo = await camera.current.takePhoto();
      // Without its camera, nobody can use it any more.
      if (!camera.current) return files.discard(photo.uri);
      const now = new Date();
      const watermark = hasWatermark ? getWatermark(now, store.get(locationAtom).coordinate) : undefined;
      setTaken({ photo, watermark, capturedAt: now.toISOString() });
    } catch (error) {
      fail(LL.questionnaire.camera.photoNotTaken(), error);
    } finally {
      setIsBusy(false);
    }
  };

  if (taken) {
    return (
      <ImageAnnotation
        photo={taken.photo}
        height={size.height}
        watermark={taken.watermark}
        isSelfie={isSelfie}
        onRetake={() => {
          setIsReady(false);
          setTaken(undefined);
        }}
        onUse={(uri) => onUse({ kind: 'photo', uri, capturedAt: taken.capturedAt })}
      />
    );
  }

  const isDisabled = isBusy || !isReady;
  return (
    <View f={1}>
      <PinchSurface {...pinchHandlers}>
        <DeviceCamera
          ref={camera}
          mode="photo"
          side={side}
          flash={flash}
          zoom={zoom}
          onReady={() => setIsReady(true)}
          onFailure={(error) => fail(LL.questionnaire.camera.notOpened(), error)}
        />
      </PinchSurface>
      <CameraBackButton onPress={onClose} />
      <YStack pos="absolute" l={0} r={0} b={0} gap="$tw3">
        <ZoomLabel zoom={zoom} />
        {!isSelfie && <CameraResolutionPicker {...picker} isDisabled={isBusy} />}
        <XStack ai="center" jc="space-around" pt="$tw4" pb={bottom + 16} bg="rgba(0,0,0,0.4)">
          {isSelfie ? (
            <PlaceHolder />
          ) : (
            <RoundButton
              aria-label={LL.questionnaire.camera.flipCamera()}
              disabled={isDisabled}
              icon={<SwitchCamera color={color.neutralGray800} />}
              onPress={() => {
                setIsReady(false);
                setSide(side === 'back' ? 'front' : 'back');
              }}
            />
          )}
          <Circle
            size={76}
            borderWidth={4}
            boc="$shade0"
            role="button"
            testID="camera-capture-btn"
            aria-label={LL.questionnaire.camera.takePhoto()}
            aria-disabled={isDisabled}
            disabled={isDisabled}
            onPress={isDisabled ? undefined : takePhoto}
            pressStyle={{ scale: 0.94 }}
          >
            <Circle size={60} bg="$shade0">
              {isBusy && <Spinner size="large" />}
            </Circle>
          </Circle>
          {isSelfie || !hasFlash ? (
            <PlaceHolder />
          ) : (
            <RoundButton
              aria-label={LL.questionnaire.camera.flash()}
              {...chosenState(flash === 'on')}
              disabled={isDisabled}
              icon={flash === 'on' ? <Zap color={color.neutralGray800} /> : <ZapOff color={color.neutralGray800} />}
              onPress={() => setFlash(flash === 'on' ? 'off' : 'on')}
            />
          )}
        </XStack>
      </YStack>
    </View>
  );
}
