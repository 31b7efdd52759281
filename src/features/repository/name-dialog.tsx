import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Input, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

interface Props {
  title: string;
  placeholder: string;
  /** The whole present name, of something that has one. */
  name?: string;
  confirmLabel: string;
  onConfirm: (name: string) => void;
  onClose: () => void;
}

/** Asks for the name of a file or a folder. */
export function NameDialog({ title, placeholder, name = '', confirmLabel, onConfirm, onClose }: Props) {
  const { LL } = useI18nContext();
  const [text, setText] = useState(name);
  const wanted = text.trim();
  const confirm = () => {
    if (!wanted || wanted === name) return;
    onClose();
    onConfirm(wanted);
  };
  return (
    <WarningDialog open onOpenChange={onClose} title={title}>
      <Input
        autoFocus
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        onChangeText={setText}
        onSubmitEditing={confirm}
      />
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={onClose}>
          {LL.common.cancel()}
        </Button>
        <Button disabled={!wanted || wanted === name} onPress={confirm}>
          {confirmLabel}
        </Button>
      </XStack>
    </WarningDialog>
  );
}
