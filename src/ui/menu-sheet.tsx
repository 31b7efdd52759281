import { type ReactElement } from 'react';
import { YStack } from 'tamagui';

import { ListItem } from './list-item';
import { Sheet } from './sheet';

interface Props {
  title: string;
  entries: readonly { label: string; icon?: ReactElement; onPress: () => void }[];
  isOpen: boolean;
  onClose: () => void;
}

/** Offers a few things to do. It closes before the chosen one begins. */
export function MenuSheet({ title, entries, isOpen, onClose }: Props) {
  return (
    <Sheet
      modal
      disableDrag
      unmountChildrenWhenHidden
      snapPointsMode="fit"
      open={isOpen}
      onOpenChange={(isStillOpen: boolean) => isStillOpen || onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame pb="$tw2">
        <Sheet.Header>
          <Sheet.Title numberOfLines={2}>{title}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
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
      </Sheet.Frame>
    </Sheet>
  );
}
