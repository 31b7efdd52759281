import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

interface Props {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  description: string;
  onConfirm: () => void;
  isBusy?: boolean;
}

/** Asks before something that can't be undone. */
export function Confirmation({ onConfirm, isBusy = false, ...dialog }: Props) {
  const { LL } = useI18nContext();
  return (
    <WarningDialog {...dialog}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={() => dialog.onOpenChange(false)}>
          {LL.common.no()}
        </Button>
        <Button disabled={isBusy} icon={isBusy && <Spinner color="$shade0" />} onPress={onConfirm}>
          {LL.common.yes()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
