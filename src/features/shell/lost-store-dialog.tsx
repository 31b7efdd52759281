/*
 * Tells the person, each time it is mounted, that the stored values could not be read, and reports
 * the same fact to Sentry.
 */
import { useEffect, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { storage } from '@/services/stores/storage';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

export function LostStoreDialog() {
  const { LL } = useI18nContext();
  // Only the first render reads the flag: if it changes later, the dialog neither opens nor comes
  // back after OK.
  const [isOpen, setIsOpen] = useState(storage.isLost);
  useEffect(() => {
    if (storage.isLost) observabilitySentry.logError(new Error('The key-value store could not be read'));
  }, []);
  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      title={LL.errors.storeLost()}
      description={LL.errors.storeLostHint()}
    >
      <XStack jc="flex-end">
        <Button onPress={() => setIsOpen(false)}>{LL.common.ok()}</Button>
      </XStack>
    </WarningDialog>
  );
}
