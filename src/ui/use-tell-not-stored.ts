import { useCallback } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';

import { useToastController } from './toast-state';

/** Tells the person that the device has refused to store something, and what helps. */
export function useTellNotStored(): () => void {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useCallback(() => {
    const tell = (reason: 'freeSpace' | 'privateWindow' | 'oldBrowser' = 'freeSpace') =>
      toast.show(LL.errors.notStored(), { message: LL.errors[reason](), preset: 'error' });
    void files.findObstacle().then(tell);
  }, [LL, toast]);
}
