/*
 * A dialog without state of its own: an atom opens it, and closing writes false back there.
 */
import { useAtom } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Shown when an action needs the network in offline mode. */
export function NotAvailableOffline() {
  const { LL } = useI18nContext();
  // Local state would leave the atom true after OK, and setting it to true a second time would
  // then open nothing.
  const [isOpen, setIsOpen] = useAtom(showNotAvailableOfflineAtom);

  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      title={LL.permission.permission.notAvailableOffline()}
      description={LL.permission.permission.checkConnection()}
    >
      <XStack jc="flex-end">
        <Button onPress={() => setIsOpen(false)}>{LL.common.ok()}</Button>
      </XStack>
    </WarningDialog>
  );
}
