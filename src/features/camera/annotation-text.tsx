import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { useRef, useState } from 'react';
import { PanResponder, View as NativeView } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { color, Text, TextArea, useEvent, View, XStack, YStack } from '@/ui';
import { touchSurface } from '@/ui/touch-surface';

import { RoundButton } from './camera-controls';
import { type AnnotationColor, DrawButton } from './draw-controls';

export interface Label {
  text: string;
  size: number;
  color: AnnotationColor;
}

const SMALLEST = 8;
/** The widest that a text gets, of the picture's width. */
const WIDEST = '67%';
/** A finger that only taps moves a little, too. */
const TAP = 4;

interface TextProps {
  label: Label;
  isDisabled: boolean;
  onPress: () => void;
}

/** Is dragged into place, and opens for changes when it is tapped. */
export function AnnotationText({ label, isDisabled, onPress }: TextProps) {
  const [offset, setOffset] = useState({ x: 0, y: 0 });
  const [isHeld, setIsHeld] = useState(false);
  const start = useRef(offset);
  const press = useEvent(onPress);
  const hold = useEvent(() => {
    start.current = offset;
    setIsHeld(true);
  });
  const [responder] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: hold,
      onPanResponderMove: (_, { dx, dy }) => setOffset({ x: start.current.x + dx, y: start.current.y + dy }),
      onPanResponderRelease(_, { dx, dy }) {
        setIsHeld(false);
        if (Math.hypot(dx, dy) < TAP) press();
      },
    }),
  );

  return (
    <View pos="absolute" t={0} l={0} r={0} b={0} ai="center" jc="center" pointerEvents="box-none">
      <NativeView
        pointerEvents={isDisabled ? 'none' : 'auto'}
        style={[
          touchSurface,
          {
            maxWidth: WIDEST,
            transform: [{ translateX: offset.x }, { translateY: offset.y }, { scale: isHeld ? 1.2 : 1 }],
          },
        ]}
        {...responder.panHandlers}
      >
        <Text bold color={label.color} fontSize={label.size} lineHeight={label.size * 1.5} ta="center">
          {label.text}
        </Text>
      </NativeView>
    </View>
  );
}

interface OverlayProps {
  label: Label;
  onChange: (label: Label) => void;
  onClose: () => void;
}

export function TextOverlay({ label, onChange, onClose }: OverlayProps) {
  const { LL } = useI18nContext();
  const { text, size } = label;
  return (
    <YStack pos="absolute" t={0} l={0} r={0} b={0} p={12} bg="rgba(0,0,0,0.4)">
      <XStack jc="space-between">
        <DrawButton onPress={() => onChange({ ...label, text: '' })}>{LL.common.clear()}</DrawButton>
        <DrawButton onPress={onClose}>{LL.common.done()}</DrawButton>
      </XStack>
      <YStack f={1} ai="center" jc="center" gap="$tw6">
        <TextArea
          unstyled
          autoFocus
          value={text}
          onChangeText={(next) => onChange({ ...label, text: next })}
          aria-label={LL.common.typeYourText()}
          placeholder={LL.common.typeYourText()}
          placeholderTextColor="$neutralGray300"
          color={label.color}
          fontFamily="$body"
          fontWeight="600"
          fontSize={size}
          lineHeight={size * 1.5}
          ta="center"
          w={WIDEST}
          bg="transparent"
          borderWidth={0}
          outlineStyle="none"
          $platform-web={{ resize: 'none' }}
        />
        <XStack ai="center" gap="$tw3">
          <RoundButton
            aria-label={LL.questionnaire.camera.smallerText()}
            disabled={size <= SMALLEST}
            icon={<Minus size={20} color={color.neutralGray800} />}
            onPress={() => onChange({ ...label, size: size - 1 })}
          />
          <Text bold color="$shade0">
            {size}
          </Text>
          <RoundButton
            aria-label={LL.questionnaire.camera.largerText()}
            icon={<Plus size={20} color={color.neutralGray800} />}
            onPress={() => onChange({ ...label, size: size + 1 })}
          />
        </XStack>
      </YStack>
    </YStack>
  );
}
