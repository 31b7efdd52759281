import { useCallback } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';

import { useToastController } from './toast-state';

/** Tells the person that the device has refused to store something, and what helps. */
export function useTellNotStored(): () => void {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useCallback(
    () => toast.show(LL.errors.notStored(), { message: LL.errors.freeSpace(), preset: 'error' }),
    [LL, toast],
  );
}
