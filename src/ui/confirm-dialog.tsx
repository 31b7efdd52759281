import { XStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { Spinner } from './spinner';
import { WarningDialog } from './warning-dialog';

interface ConfirmDialogProps {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  description: string;
  onConfirm: () => void;
  /** Whether what was confirmed still runs. Its owner closes the dialog when that has ended. */
  isBusy?: boolean;
}

/** A question that is answered with yes or no. Both close it, except a yes that takes a while: `isBusy`. */
export function ConfirmDialog({ onConfirm, isBusy, ...dialog }: ConfirmDialogProps) {
  const { LL } = useI18nContext();
  const confirm = () => {
    if (isBusy === undefined) dialog.onOpenChange(false);
    onConfirm();
  };
  return (
    <WarningDialog {...dialog}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={() => dialog.onOpenChange(false)}>
          {LL.common.no()}
        </Button>
        <Button disabled={isBusy} icon={isBusy && <Spinner color="$shade0" />} onPress={confirm}>
          {LL.common.yes()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
