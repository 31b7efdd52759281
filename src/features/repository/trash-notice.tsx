/*
 * Shows a notice in the trash with a button that empties it. The button only opens a question; the
 * mutation starts when that is confirmed, and the question goes away once it has succeeded.
 */
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Alert, Button, YStack } from '@/ui';

import { ConfirmChange } from './confirm-change';
import { useEmptyTrash } from './repository-queries';

/** Says what becomes of what lies in the trash, and destroys all of it. */
export function TrashNotice() {
  const { trash, emptyTrash, emptyTrashModal } = useI18nContext().LL.repository;
  const { mutate, isPending } = useEmptyTrash();
  const [isAsked, setIsAsked] = useState(false);
  // Serves both the cancelling and the success. After a failure it isn't called, so the question
  // stays open and can be confirmed again.
  const close = () => setIsAsked(false);
  return (
    <Alert mx="$tw4" my="$tw2" role="status">
      <Alert.Icon />
      <YStack f={1} ai="flex-start">
        <Alert.Text>{trash.info()}</Alert.Text>
        <Button variant="link" px={0} onPress={() => setIsAsked(true)}>
          {emptyTrash()}
        </Button>
      </YStack>
      {isAsked && (
        <ConfirmChange
          title={emptyTrashModal.title()}
          description={emptyTrashModal.description()}
          isPending={isPending}
          onConfirm={() => mutate(undefined, { onSuccess: close })}
          onClose={close}
        />
      )}
    </Alert>
  );
}
