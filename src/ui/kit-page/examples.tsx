import { type PropsWithChildren } from 'react';

import { H3, Text, XStack, YStack } from '@/ui';

/** A group of components that belong together. */
export function Group({ name, children }: PropsWithChildren<{ name: string }>) {
  return (
    <YStack gap="$tw5">
      <H3>{name}</H3>
      {children}
    </YStack>
  );
}

/** One component, with a few words about when to take it. */
export function Example({ about, children }: PropsWithChildren<{ about: string }>) {
  return (
    <YStack gap="$tw2">
      <Text caption gray>
        {about}
      </Text>
      <XStack gap="$tw3" flexWrap="wrap" ai="center">
        {children}
      </XStack>
    </YStack>
  );
}
