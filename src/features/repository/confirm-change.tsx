import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

interface Props {
  title: string;
  description: string;
  isPending: boolean;
  onConfirm: () => void;
  onClose: () => void;
}

/** Stays open until the server has accepted the change: after a failure one press tries again. */
export function ConfirmChange({ title, description, isPending, onConfirm, onClose }: Props) {
  const { common } = useI18nContext().LL;
  return (
    <WarningDialog open onOpenChange={onClose} title={title} description={description}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" disabled={isPending} onPress={onClose}>
          {common.cancel()}
        </Button>
        <Button disabled={isPending} icon={isPending ? <Spinner color="$shade0" /> : undefined} onPress={onConfirm}>
          {common.ok()}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
