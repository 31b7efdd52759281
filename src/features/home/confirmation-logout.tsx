/*
 * Shows the logout button and asks before it logs anybody out. The button passes the connectivity
 * check and then only opens the dialog; logout runs when the dialog is confirmed, without a second
 * check. The dialog gets the setter itself, so it can close without logging out.
 */
import LogOut from 'lucide-react-native/icons/log-out';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { authController } from '@/services/session/auth-controller';
import { Button, color } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

export function ConfirmationLogout() {
  const { LL } = useI18nContext();
  const texts = LL.home.home.logout;
  const [isOpen, setIsOpen] = useState(false);
  const { runWithConnectivityCheck } = useConnectivity();
  const { logout } = authController.useLogout();

  return (
    <>
      <Button
        variant="ghost"
        px="$tw2.5"
        testID="logout-button"
        aria-label={texts.heading()}
        onPress={runWithConnectivityCheck(() => setIsOpen(true))}
      >
        <LogOut color={color.text} />
      </Button>
      <ConfirmDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={texts.heading()}
        description={texts.logoutConfirmQ()}
        onConfirm={logout}
      />
    </>
  );
}
