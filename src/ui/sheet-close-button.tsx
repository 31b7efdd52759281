import X from 'lucide-react-native/icons/x';
import { memo } from 'react';
import { getTokenValue, useSheet } from 'tamagui';

import { Button } from './button';
import { useSpokenNames } from './spoken-names';

/** Asks the sheet around it to close. */
export const SheetCloseButton = memo(function SheetCloseButton() {
  const { setOpen } = useSheet();
  const names = useSpokenNames();
  return (
    <Button variant="ghost" p="$tw2" testID="sheet-close-icon" aria-label={names.close} onPress={() => setOpen(false)}>
      <Button.Icon>
        <X size={getTokenValue('$tw5', 'size')} />
      </Button.Icon>
    </Button>
  );
});
