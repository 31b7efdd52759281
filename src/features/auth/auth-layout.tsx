import { type PropsWithChildren } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { LanguagePicker } from '@/features/settings/language-picker';
import { XStack, YStack } from '@/ui';
import Logo from '@/ui/logo';

/** The frame of all screens on which nobody is signed in yet. */
export function AuthLayout({ children }: PropsWithChildren) {
  const { top } = useSafeAreaInsets();
  return (
    <YStack f={1} ai="center" bg="$shade0">
      <YStack f={1} jc="center" w="100%" maw={800} px="$5" pb="$5" pt={top + 40} gap="$5">
        <XStack jc="space-between" ai="center" mb="$6">
          <Logo />
          <LanguagePicker />
        </XStack>
        {children}
      </YStack>
    </YStack>
  );
}
