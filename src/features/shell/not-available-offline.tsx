import { useAtom } from 'jotai';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { useI18nContext } from '@/i18n/i18n-context';
import { showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { AlertDialog, Button, color, XStack } from '@/ui';

/** Shown when an action needs the network in offline mode. */
export function NotAvailableOffline() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useAtom(showNotAvailableOfflineAtom);

  return (
    <AlertDialog open={isOpen} onOpenChange={setIsOpen}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4">
          <AlertDialog.Header>
            <TriangleAlert color={color.secondary} />
            <AlertDialog.Title>{LL.permission.permission.notAvailableOffline()}</AlertDialog.Title>
          </AlertDialog.Header>
          <AlertDialog.Description>{LL.permission.permission.checkConnection()}</AlertDialog.Description>
          <XStack jc="flex-end">
            <Button onPress={() => setIsOpen(false)}>{LL.common.ok()}</Button>
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
