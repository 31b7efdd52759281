import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { authLoginController } from './login-controller';

/** Asks before a login ends the account's session on another device. */
export function MultipleLoginConfirmation() {
  const { LL } = useI18nContext();
  const { handleConcent, inProgressAuth } = authLoginController.useMultipleDeviceLogin();
  const { isPending } = authLoginController.useSubmissionStatus();
  const texts = LL.auth.login.multipleDevices;

  return (
    <WarningDialog
      open={inProgressAuth?.isMultipleDeviceLogin ?? false}
      // It stays until one of the buttons answers.
      onOpenChange={() => undefined}
      title={texts.title()}
      description={texts.description()}
    >
      <XStack jc="flex-end" gap="$tw2">
        <Button variant="outlined" disabled={isPending} onPress={() => handleConcent(false)}>
          {LL.common.no()}
        </Button>
        <Button
          disabled={isPending}
          icon={isPending && <Spinner color={color.shade0} />}
          onPress={() => handleConcent(true)}
        >
          {LL.common.yes()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
