import LogOut from 'lucide-react-native/icons/log-out';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { authController } from '@/services/session/auth-controller';
import { Button, color, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

export function ConfirmationLogout() {
  const { LL } = useI18nContext();
  const texts = LL.home.home.logout;
  const [isOpen, setIsOpen] = useState(false);
  const { runWithConnectivityCheck } = useConnectivity();
  const { logout } = authController.useLogout();

  const confirm = () => {
    setIsOpen(false);
    logout();
  };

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
      <WarningDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={texts.heading()}
        description={texts.logoutConfirmQ()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsOpen(false)}>
            {LL.common.no()}
          </Button>
          <Button onPress={confirm}>{LL.common.yes()}</Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
