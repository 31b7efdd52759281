import { useAtom } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { endSessionHere } from '@/services/session/force-logout';
import { showMultipleLoginAtom } from '@/services/session/session-dialogs';
import { Button, Paragraph, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Tells that another device has taken the session. Only its button ends the one here. */
export function MultipleLogin() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useAtom(showMultipleLoginAtom);

  const confirm = () => {
    setIsOpen(false);
    endSessionHere();
  };

  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      title={LL.common.sessionEnded()}
      description={LL.auth.login.multipleDevices.sessionEnded()}
    >
      <Paragraph>{LL.auth.login.multipleDevices.securityWarning()}</Paragraph>
      <XStack jc="flex-end">
        <Button f={1} onPress={confirm}>
          {LL.common.ok()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
