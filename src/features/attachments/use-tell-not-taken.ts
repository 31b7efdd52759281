import { useI18nContext } from '@/i18n/i18n-context';
import { PickError } from '@/platform/pick-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useEvent, useToastController } from '@/ui';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

/** Tells why a file didn't come: the device can't open it, or has refused to store it. */
export function useTellNotTaken(): (error: unknown) => void {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const tellNotStored = useTellNotStored();
  return useEvent((error: unknown) => {
    observabilitySentry.logError(error);
    if (error instanceof PickError) toast.show(LL.errors.notOpened(), { preset: 'error' });
    else tellNotStored();
  });
}
