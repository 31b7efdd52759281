import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Input, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

interface Props {
  title: string;
  placeholder: string;
  /** The whole present name, of something that has one. */
  name?: string;
  confirmLabel: string;
  isPending: boolean;
  onConfirm: (name: string) => void;
  onClose: () => void;
}

const MAX_LENGTH = 20;

/** Asks for the name of a file or a folder. Its owner closes it when the server has accepted the name. */
export function NameDialog({ title, placeholder, name = '', confirmLabel, isPending, onConfirm, onClose }: Props) {
  const { LL } = useI18nContext();
  const [text, setText] = useState(name);
  const wanted = text.trim();
  const isReady = !isPending && wanted !== '' && wanted !== name;
  const confirm = () => isReady && onConfirm(wanted);
  return (
    <WarningDialog open onOpenChange={onClose} title={title}>
      <Input
        autoFocus
        // By itself it is wider than the smallest phones.
        w="100%"
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        // A longer name that is there already is never cut.
        maxLength={Math.max(MAX_LENGTH, name.length)}
        onChangeText={setText}
        onSubmitEditing={confirm}
      />
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" disabled={isPending} onPress={onClose}>
          {LL.common.cancel()}
        </Button>
        <Button disabled={!isReady} icon={isPending ? <Spinner color="$shade0" /> : undefined} onPress={confirm}>
          {confirmLabel}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
