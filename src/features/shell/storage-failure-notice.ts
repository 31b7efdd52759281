import { useEffect } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { storage } from '@/services/stores/storage';
import { useToastController } from '@/ui';

/** A browser refuses a write only after the press that caused it: the person hears of it here. */
export function StorageFailureNotice() {
  const { LL } = useI18nContext();
  const toast = useToastController();

  useEffect(
    () =>
      storage.onWriteFailure(() =>
        toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' }),
      ),
    [LL, toast],
  );

  return null;
}
