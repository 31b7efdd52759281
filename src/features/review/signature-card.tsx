/*
 * Draws one signature slot: the drawing or an invitation to sign, and below it the name and role.
 * A press on the card calls `onPress`, and a small cross in the corner calls `onRemove`. The card
 * keeps no state and asks for no confirmation, so both are up to the caller.
 */
import PenLine from 'lucide-react-native/icons/pen-line';
import X from 'lucide-react-native/icons/x';

import { type Signature } from '@/domain/signatures';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Separator, Text, View, YStack } from '@/ui';
import { Pressable, PressableIcon } from '@/ui/pressable';

import { useReviewTexts } from './review-texts';
import { SlotPicture } from './slot-picture';

interface Props extends Signature {
  isError: boolean;
  onPress: () => void;
  /**
   * Can be called only while `isSigned` is true, for the cross isn't drawn otherwise.
   */
  onRemove: () => void;
}

/**
 * `path` and `isSigned` are looked at separately: `path` chooses the picture and the spoken label,
 * `isSigned` only the cross.
 */
export function SignatureCard({ name, position, path, isSigned, isError, onPress, onRemove }: Props) {
  const { LL } = useI18nContext();
  const { texts } = useReviewTexts();
  // Renamed because `name` is already the signer's name from the props. These two labels are the
  // same for each kind of audit, unlike those from `useReviewTexts`.
  const { name: nameLabel, role: roleLabel } = LL.questionnaire.summary;
  // The cross is a sibling of the large `Pressable` and comes after it, so it lies on top and its
  // press doesn't also reach `onPress`.
  return (
    <View>
      <Pressable
        h={140}
        br="$tw3"
        borderWidth={1}
        boc={isError ? '$indicatorred' : '$neutralGray300'}
        aria-label={`${path ? texts.signature() : texts.tapToSign()} ${name}`}
        onPress={onPress}
      >
        <YStack f={1} miw={0} h="100%">
          <YStack f={1} m="$tw1">
            <SlotPicture path={path} name={texts.signature()} fit="contain">
              <YStack f={1} ai="center" jc="center" gap="$tw1">
                <PenLine color={color.primary} />
                <Text caption>{texts.tapToSign()}</Text>
              </YStack>
            </SlotPicture>
          </YStack>
          <Separator />
          <YStack px="$tw2" py="$tw1" ai="flex-start">
            <Text caption numberOfLines={1}>
              {nameLabel()}: {name || texts.yourName()}
            </Text>
            <Text caption numberOfLines={1}>
              {roleLabel()}: {position || texts.yourRole()}
            </Text>
          </YStack>
        </YStack>
      </Pressable>
      {isSigned && (
        <PressableIcon
          pos="absolute"
          t={0}
          r={0}
          p="$tw3"
          br="$tw6"
          aria-label={`${LL.common.delete()}: ${texts.signature()} ${name}`}
          onPress={onRemove}
        >
          <X size={18} color={color.neutralGray800} />
        </PressableIcon>
      )}
    </View>
  );
}
