import { useEffect } from 'react';

import { storage } from '@/services/stores/storage';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

/** A browser refuses a write only after the press that caused it: the person hears of it here. */
export function StorageFailureNotice() {
  const tellNotStored = useTellNotStored();
  useEffect(() => storage.onWriteFailure(tellNotStored), [tellNotStored]);
  return null;
}
