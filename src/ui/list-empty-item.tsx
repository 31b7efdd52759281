import { type ReactNode } from 'react';
import { View, YStack } from 'tamagui';

import { Text } from './text';

interface Props {
  title: string;
  description?: string;
  /** The size of the empty space above the texts. */
  width?: number;
  height?: number;
  /** Fills that space. */
  children?: ReactNode;
}

/** Stands in a list that has nothing to show. */
export function ListEmptyItem({ title, description, width = 150, height = 150, children }: Props) {
  return (
    <YStack ai="center" py="$tw5">
      <View w={width} h={height} ai="center">
        {children}
      </View>
      <YStack ai="center" gap="$tw2" px="$tw10">
        <Text ta="center" bold>
          {title}
        </Text>
        {!!description && (
          <Text ta="center" gray>
            {description}
          </Text>
        )}
      </YStack>
    </YStack>
  );
}
