import { XStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { WarningDialog } from './warning-dialog';

interface ConfirmDialogProps {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  description: string;
  onConfirm: () => void;
}

/** A question that is answered with yes or no. Both close it. */
export function ConfirmDialog({ onConfirm, ...dialog }: ConfirmDialogProps) {
  const { LL } = useI18nContext();
  const confirm = () => {
    dialog.onOpenChange(false);
    onConfirm();
  };
  return (
    <WarningDialog {...dialog}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={() => dialog.onOpenChange(false)}>
          {LL.common.no()}
        </Button>
        <Button onPress={confirm}>{LL.common.yes()}</Button>
      </XStack>
    </WarningDialog>
  );
}
