import { type ReactElement } from 'react';
import { XStack } from 'tamagui';

import { Button } from './button';
import { Sheet } from './sheet';

interface Props {
  onSave?: () => void;
  onClear?: () => void;
  saveLabel: string;
  clearLabel: string;
  /** Stands above the two buttons. */
  CustomActions?: ReactElement;
}

/** The bottom of a sheet in which something is chosen. */
export function SheetFooter({ onSave, onClear, saveLabel, clearLabel, CustomActions }: Props) {
  return (
    <Sheet.Footer fd="column" ai="stretch" px="$tw4" py="$tw2">
      {CustomActions}
      <XStack gap="$tw1">
        <Button f={1} variant="outlined" onPress={onClear}>
          {clearLabel}
        </Button>
        <Button f={1} onPress={onSave}>
          {saveLabel}
        </Button>
      </XStack>
    </Sheet.Footer>
  );
}
