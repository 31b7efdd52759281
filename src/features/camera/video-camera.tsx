import Save from 'lucide-react-native/icons/save';
import Video from 'lucide-react-native/icons/video';
import { useEffect, useRef, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { VideoPlayer } from '@/features/attachments/video-player';
import { useI18nContext } from '@/i18n/i18n-context';
import { DeviceCamera } from '@/platform/camera';
import { type CameraHandle } from '@/platform/contracts';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { useIsInFront } from '@/platform/use-is-in-front';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Capture } from '@/services/files/capture-result';
import { Circle, color, Text, Title, useToastController, View, YStack } from '@/ui';
import { useCloseWithScreen } from '@/ui/use-close-with-screen';

import {
  ButtonFooterOverlayContainer,
  CameraBackButton,
  FooterButton,
  FooterDivider,
  ZoomLabel,
} from './camera-controls';
import { PinchSurface, usePinchZoom } from './pinch-zoom';

const LONGEST = 60;

/** The seconds that are left of a recording. */
function Countdown() {
  const [left, setLeft] = useState(LONGEST);
  useEffect(() => {
    const timer = setInterval(() => setLeft((before) => Math.max(0, before - 1)), 1000);
    return () => clearInterval(timer);
  }, []);
  return <Title color="$shade0">{left}</Title>;
}

interface Props {
  /** The most that can be sent. */
  maxBytes?: number;
  onUse: (capture: Capture) => void;
  onClose: () => void;
  onLeft?: () => void;
}

/** Records a video of at most a minute, plays it, and hands it over. */
export function VideoCamera({ maxBytes, onUse, onClose, onLeft }: Props) {
  const { LL } = useI18nContext();
  const camera = useRef<CameraHandle>(null);
  const [isReady, setIsReady] = useState(false);
  const [isRecording, setIsRecording] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const [video, setVideo] = useState<{ uri: string; capturedAt: string }>();
  const isHandedOver = useRef(false);
  const { zoom, pinchHandlers } = usePinchZoom();
  const { bottom } = useSafeAreaInsets();
  const toast = useToastController();
  const isInFront = useIsInFront();
  useCloseWithScreen(!video, () => (isRecording ? camera.current?.stop() : onLeft?.()));

  useEffect(() => {
    if (!video) return;
    return () => {
      if (!isHandedOver.current) files.discard(video.uri);
    };
  }, [video]);

  const fail = (message: string, error: unknown) => {
    observabilitySentry.logError(error);
    toast.show(message, { preset: 'error' });
  };

  const record = async () => {
    if (!camera.current) return;
    if (isRecording) return camera.current.stop();
    setIsRecording(true);
    const capturedAt = new Date().toISOString();
    try {
      const uri = await camera.current.record({ seconds: LONGEST, bytes: maxBytes });
      // Without its camera, nobody can use it any more.
      if (camera.current) setVideo({ uri, capturedAt });
      else files.discard(uri);
    } catch (error) {
      fail(LL.questionnaire.camera.videoNotRecorded(), error);
    } finally {
      setIsRecording(false);
    }
  };

  const use = async ({ uri, capturedAt }: NonNullable<typeof video>) => {
    setIsSaving(true);
    isHandedOver.current = true;
    // The person's own copy: the report does without it.
    await pictures.saveToGallery(uri).catch((error: unknown) => observabilitySentry.logError(error));
    onUse({ kind: 'video', uri, capturedAt });
  };

  if (video) {
    return (
      <YStack f={1} gap="$tw3" pb={bottom + 12}>
        {/* It plays at once, and would be heard. */}
        {isInFront && <VideoPlayer uri={video.uri} />}
        <ButtonFooterOverlayContainer>
          <FooterButton
            disabled={isSaving}
            icon={<Video size={20} color={color.neutralGray800} />}
            onPress={() => {
              setIsReady(false);
              setVideo(undefined);
            }}
          >
            {LL.questionnaire.camera.retake()}
          </FooterButton>
          <FooterDivider />
          <FooterButton
            disabled={isSaving}
            icon={<Save size={20} color={color.neutralGray800} />}
            onPress={() => use(video)}
          >
            {LL.questionnaire.camera.useVideo()}
          </FooterButton>
        </ButtonFooterOverlayContainer>
      </YStack>
    );
  }

  const { startRecording, stopRecording } = LL.questionnaire.camera;
  return (
    <View f={1}>
      <PinchSurface {...pinchHandlers}>
        <DeviceCamera
          ref={camera}
          mode="video"
          side="back"
          flash="off"
          zoom={zoom}
          onReady={() => setIsReady(true)}
          onFailure={(error) => fail(LL.questionnaire.camera.notOpened(), error)}
        />
      </PinchSurface>
      <CameraBackButton onPress={onClose} />
      <YStack pos="absolute" l={0} r={0} b={0} gap="$tw3">
        <ZoomLabel zoom={zoom} />
        <YStack ai="center" gap="$tw3" pt="$tw4" pb={bottom + 16} bg="rgba(255,255,255,0.8)">
          <Text>{LL.media.videoCamera.takeVideo()}</Text>
          <Circle
            size={76}
            borderWidth={4}
            boc="$indicatorRed"
            role="button"
            testID="video-capture-btn"
            aria-label={isRecording ? stopRecording() : startRecording()}
            aria-disabled={!isReady}
            disabled={!isReady}
            onPress={isReady ? record : undefined}
          >
            <View
              ai="center"
              jc="center"
              bg="$indicatorRed"
              {...(isRecording ? { w: 53, h: 53, br: 12 } : { w: 60, h: 60, br: 30 })}
            >
              {isRecording && <Countdown />}
            </View>
          </Circle>
        </YStack>
      </YStack>
    </View>
  );
}
