import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { type ComponentProps, type PropsWithChildren, type ReactElement } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Text, XStack } from '@/ui';

type RoundButtonProps = ComponentProps<typeof Button> & { icon: ReactElement; 'aria-label': string };

export const RoundButton = (props: RoundButtonProps) => (
  <Button w={44} h={44} p={0} br={22} bg="$shade0" boc="$shade0" {...props} />
);

export function CameraBackButton({ onPress }: { onPress: () => void }) {
  const { LL } = useI18nContext();
  const { top } = useSafeAreaInsets();
  return (
    <RoundButton
      testID="back-btn-camera"
      aria-label={LL.common.back()}
      icon={<ArrowLeft color={color.neutralGray800} />}
      onPress={onPress}
      pos="absolute"
      t={top + 12}
      l={12}
    />
  );
}

/** "1.0x" to "2.0x". */
export const ZoomLabel = ({ zoom }: { zoom: number }) => (
  <XStack als="center" px="$tw2" py="$tw1" br="$tw4" bg="rgba(0,0,0,0.5)">
    <Text caption color="$shade0">
      {(zoom + 1).toFixed(1)}x
    </Text>
  </XStack>
);

/** The white bar under a photo or video that was just made. */
export const ButtonFooterOverlayContainer = ({ children }: PropsWithChildren) => (
  <XStack als="center" ai="center" br="$tw4" bg="$shade0" ov="hidden">
    {children}
  </XStack>
);

export const FooterButton = (props: ComponentProps<typeof Button>) => (
  <Button variant="ghost" color="$neutralGray800" px="$tw4" h={52} br={0} {...props} />
);

export const FooterDivider = () => <XStack w={1} h={28} bg="$neutralGray300" />;
