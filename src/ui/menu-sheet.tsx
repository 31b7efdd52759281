/*
 * Draws one pressable row per entry inside a titled sheet. The owner keeps the open state: a
 * pressed row and the sheet itself both ask for closing through the same callback.
 */
import { type ReactElement } from 'react';
import { YStack } from 'tamagui';

import { ListItem } from './list-item';
import { TitledSheet } from './titled-sheet';

interface Props {
  title: string;
  /**
   * Labels also serve as React keys, so two entries in one menu can't share a label.
   */
  entries: readonly { label: string; icon?: ReactElement; onPress: () => void }[];
  isOpen: boolean;
  onClose: () => void;
}

/** Offers a few things to do. It closes before the chosen one begins. */
export function MenuSheet({ title, entries, isOpen, onClose }: Props) {
  return (
    <TitledSheet title={title} isOpen={isOpen} onClose={onClose} pb="$tw2">
      <YStack>
        {entries.map(({ label, icon, onPress }) => (
          <ListItem
            key={label}
            py="$tw3"
            onPress={() => {
              onClose();
              onPress();
            }}
          >
            {icon}
            <ListItem.Text>{label}</ListItem.Text>
          </ListItem>
        ))}
      </YStack>
    </TitledSheet>
  );
}
