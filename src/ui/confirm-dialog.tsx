import { useState } from 'react';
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
  /** Where it gives a promise, the dialog waits for it. Whoever gives one also tells why it failed. */
  onConfirm: () => void | Promise<unknown>;
}

/** A question that is answered with yes or no. Both close it, except a yes that failed: it can be tried again. */
export function ConfirmDialog({ onConfirm, ...dialog }: ConfirmDialogProps) {
  const { LL } = useI18nContext();
  const [isBusy, setIsBusy] = useState(false);
  const close = () => dialog.onOpenChange(false);
  const confirm = () => {
    const work = onConfirm();
    if (!work) return close();
    setIsBusy(true);
    void work.then(close, () => undefined).finally(() => setIsBusy(false));
  };
  return (
    <WarningDialog {...dialog}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={close}>
          {LL.common.no()}
        </Button>
        <Button disabled={isBusy} icon={isBusy && <Spinner color="$shade0" />} onPress={confirm}>
          {LL.common.yes()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
