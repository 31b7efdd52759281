/*
 * Shows once, after a start, how many files were lost, and forgets them when it is closed.
 */
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { arrivalNote } from '@/services/files/arrival-note';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Tells of files that the app hadn't stored yet when it ended. */
export function LostFilesDialog() {
  const { LL } = useI18nContext();
  // Passed uncalled, so React counts only on the first render.
  const [count, setCount] = useState(arrivalNote.countLost);
  // The note is cleared too, or the same files would be counted again at the next mount.
  const close = () => {
    arrivalNote.forgetLost();
    setCount(0);
  };
  return (
    <WarningDialog
      open={count > 0}
      onOpenChange={close}
      title={LL.errors.notStored()}
      description={LL.errors.filesNotStored({ count })}
    >
      <XStack jc="flex-end">
        <Button onPress={close}>{LL.common.ok()}</Button>
      </XStack>
    </WarningDialog>
  );
}
