import Aperture from 'lucide-react-native/icons/aperture';
import Pen from 'lucide-react-native/icons/pen';
import Save from 'lucide-react-native/icons/save';
import { useEffect, useRef, useState } from 'react';
import { type View as NativeView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { type CapturedPhoto } from '@/platform/contracts';
import { files } from '@/platform/files';
import { Photo } from '@/platform/photo';
import { pictures } from '@/platform/pictures';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { color, Text, useToastController, View, XStack, YStack } from '@/ui';

import { AnnotationText, type Label, TextOverlay } from './annotation-text';
import { ButtonFooterOverlayContainer, FooterButton, FooterDivider, RoundButton } from './camera-controls';
import { type AnnotationColor, ColorPicker, colorList, DrawButton } from './draw-controls';
import { DrawingCanvas, type Stroke } from './drawing-canvas';
import { useStepBack } from './step-back';

/** The same for all that stands there, so that the photo stays where it is. */
const FOOTER_HEIGHT = 76;

interface Props {
  photo: CapturedPhoto;
  /** The height of the finished picture, in pixels. */
  height: number;
  watermark?: string;
  /** Offers only to use it or take another one. */
  isSelfie: boolean;
  onRetake: () => void;
  /** Gets the temporary address of the finished picture. */
  onUse: (uri: string) => void;
}

/** The person draws and writes on a photo. What lies on it becomes part of the picture. */
export function ImageAnnotation({ photo, height, watermark, isSelfie, onRetake, onUse }: Props) {
  const { LL } = useI18nContext();
  const { top, bottom } = useSafeAreaInsets();
  const toast = useToastController();
  const frame = useRef<NativeView>(null);
  const [space, setSpace] = useState({ width: 0, height: 0 });
  const [mode, setMode] = useState<'look' | 'draw' | 'write'>('look');
  const [strokes, setStrokes] = useState<Stroke[]>([]);
  const [strokeColor, setStrokeColor] = useState<AnnotationColor>(colorList.red);
  const [label, setLabel] = useState<Label>({ text: '', size: 16, color: colorList.white });
  const [isDrawn, setIsDrawn] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

  useStepBack(mode !== 'look', () => setMode('look'));

  // The finished picture is another file.
  useEffect(() => () => files.discard(photo.uri), [photo.uri]);

  const scale = Math.min(space.width / photo.width, space.height / photo.height);
  const box = { width: Math.round(photo.width * scale), height: Math.round(photo.height * scale) };

  const fail = (error: unknown) => {
    observabilitySentry.logError(error);
    toast.show(LL.questionnaire.camera.photoNotFinished(), { preset: 'error' });
  };

  const use = async () => {
    setIsSaving(true);
    try {
      const uri = await pictures.capture(frame.current!, height);
      // The person's own copy: the report does without it.
      await pictures.saveToGallery(uri).catch((error: unknown) => observabilitySentry.logError(error));
      onUse(uri);
    } catch (error) {
      fail(error);
    } finally {
      setIsSaving(false);
    }
  };

  return (
    <YStack f={1} pt={top}>
      <View
        f={1}
        ai="center"
        jc="center"
        onLayout={({ nativeEvent: { layout } }) => {
          // What is drawn has its place on the photo, so the photo keeps its size: a keyboard takes room, too.
          if (strokes.length === 0 && mode !== 'write') setSpace({ width: layout.width, height: layout.height });
        }}
      >
        {box.width > 0 && (
          <View ref={frame} collapsable={false} {...box} ov="hidden">
            <Photo
              uri={photo.uri}
              {...box}
              onLoad={() => setIsDrawn(true)}
              onLoadFailed={() => fail(new Error('The photo could not be drawn'))}
            />
            <DrawingCanvas strokes={strokes} onChange={setStrokes} color={strokeColor} isDisabled={mode !== 'draw'} />
            {mode !== 'write' && label.text !== '' && (
              <AnnotationText label={label} isDisabled={mode === 'draw'} onPress={() => setMode('write')} />
            )}
            {!!watermark && (
              <Text
                pos="absolute"
                l={12}
                b={12}
                caption
                bold
                color="$shade0"
                textShadowColor="black"
                textShadowRadius={2}
                pointerEvents="none"
              >
                {watermark}
              </Text>
            )}
          </View>
        )}
        {mode === 'look' && !isSelfie && (
          <YStack pos="absolute" r={12} b={12} gap="$tw3">
            <RoundButton
              testID="annotate-img"
              aria-label={LL.questionnaire.camera.addText()}
              disabled={isSaving}
              icon={<Text bold>Aa</Text>}
              onPress={() => setMode('write')}
            />
            <RoundButton
              testID="draw-on-img"
              aria-label={LL.questionnaire.camera.draw()}
              disabled={isSaving}
              icon={<Pen size={20} color={color.neutralGray800} />}
              onPress={() => setMode('draw')}
            />
          </YStack>
        )}
        {mode === 'draw' && (
          <XStack pos="absolute" t={12} l={12} r={12} jc="space-between">
            <DrawButton onPress={() => setStrokes([])}>{LL.common.clear()}</DrawButton>
            <DrawButton onPress={() => setMode('look')}>{LL.common.done()}</DrawButton>
          </XStack>
        )}
        {mode === 'write' && <TextOverlay label={label} onChange={setLabel} onClose={() => setMode('look')} />}
      </View>

      <YStack h={FOOTER_HEIGHT + bottom} jc="center">
        {mode === 'look' && (
          <ButtonFooterOverlayContainer>
            <FooterButton
              testID="retake-photo"
              disabled={isSaving}
              icon={<Aperture size={20} color={color.neutralGray800} />}
              onPress={onRetake}
            >
              {LL.questionnaire.camera.retake()}
            </FooterButton>
            <FooterDivider />
            <FooterButton
              testID="use-photo"
              disabled={isSaving || !isDrawn}
              icon={<Save size={20} color={color.neutralGray800} />}
              onPress={use}
            >
              {LL.questionnaire.camera.usePhoto()}
            </FooterButton>
          </ButtonFooterOverlayContainer>
        )}
        {mode === 'draw' && <ColorPicker selectedColor={strokeColor} onSelectColor={setStrokeColor} />}
        {mode === 'write' && (
          <ColorPicker
            selectedColor={label.color}
            onSelectColor={(chosen) => setLabel((before) => ({ ...before, color: chosen }))}
          />
        )}
      </YStack>
    </YStack>
  );
}
