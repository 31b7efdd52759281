import { type PropsWithChildren } from 'react';
import { KeyboardAvoidingView, Platform } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { LanguagePicker } from '@/features/settings/language-picker';
import { ScrollView, XStack, YStack } from '@/ui';
import Logo from '@/ui/logo';

/** The frame of all screens on which nobody is signed in yet. */
export function AuthLayout({ children }: PropsWithChildren) {
  const { top } = useSafeAreaInsets();
  return (
    <YStack f={1} ai="center" bg="$shade0">
      <YStack f={1} w="100%" maw="$form" px="$5" pb="$5" pt={top + 40} gap="$5">
        <XStack jc="space-between" ai="center" mb="$6">
          <Logo />
          <LanguagePicker />
        </XStack>
        {children}
      </YStack>
    </YStack>
  );
}

/** The ring of a focused button stands out on all sides, and the scroll view would cut it off. */
const RING = 4;

/** A form in that frame: it gives way to the keyboard, and scrolls to the field that has the focus. */
export function AuthForm({ children }: PropsWithChildren) {
  return (
    // An iPhone's scroll view gives way by itself, and would stay where it is if another view made it smaller.
    <KeyboardAvoidingView
      enabled={Platform.OS === 'android'}
      behavior="height"
      keyboardVerticalOffset={10}
      style={{ flex: 1 }}
    >
      <ScrollView
        f={1}
        m={-RING}
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ flexGrow: 1, gap: 24, padding: RING }}
      >
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}
