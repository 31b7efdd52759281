/*
 * Draws one selfie slot as a card that can be pressed: its picture, or a camera with an
 * invitation. `path` decides what a press does: an empty slot calls `onPress` at once, while a
 * selfie that exists is given up only after the dialog was confirmed. The words come from
 * `useReviewTexts` and so fit the kind of audit.
 */
import Camera from 'lucide-react-native/icons/camera';
import { useState } from 'react';

import { type SelfieSignature } from '@/domain/signatures';
import { color, Text, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';
import { Pressable } from '@/ui/pressable';

import { useReviewTexts } from './review-texts';
import { SlotPicture } from './slot-picture';

interface Props extends SelfieSignature {
  /**
   * Turns the border red and changes nothing else.
   */
  isError: boolean;
  onPress: () => void;
}

export function SelfieSignatureCard({ title, path, isError, onPress }: Props) {
  const { texts, changeSelfieTexts } = useReviewTexts();
  const [isAsking, setIsAsking] = useState(false);
  // The spoken label leaves out an empty title, for `filter(Boolean)` prevents a dangling colon. A
  // path whose file is missing still counts as filled: the camera shows, yet a press asks first.
  return (
    <>
      <Pressable
        w={125}
        h={140}
        ov="hidden"
        br="$tw3"
        borderWidth={1}
        boc={isError ? '$indicatorred' : '$neutralGray300'}
        aria-label={[path ? texts.selfie() : texts.takeSelfie(), title].filter(Boolean).join(': ')}
        onPress={() => (path ? setIsAsking(true) : onPress())}
      >
        <SlotPicture path={path} name={texts.selfie()} fit="cover">
          <YStack f={1} ai="center" gap="$tw2" p="$tw2" pb={title ? '$tw8' : '$tw2'}>
            <Camera color={color.primary} />
            <Text caption ta="center">
              {texts.takeSelfie()}
            </Text>
          </YStack>
        </SlotPicture>
        {!!title && (
          <XStack pos="absolute" l={0} r={0} b={0} px="$tw2" py="$tw1" bg="rgba(0,0,0,0.6)">
            <Text f={1} caption ta="center" color="$shade0" numberOfLines={2}>
              {title}
            </Text>
          </XStack>
        )}
      </Pressable>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={changeSelfieTexts.title()}
        description={changeSelfieTexts.description()}
        onConfirm={onPress}
      />
    </>
  );
}
