import { useI18nContext } from '@/i18n/i18n-context';
import { failureReason } from '@/services/query/mutation-failure';
import { useToastController } from '@/ui';

/** What a list does when it is pulled down. Its old rows stay when that fails, so the person is told. */
export function usePullDown(refetch: () => Promise<{ error: unknown }>): () => Promise<void> {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return async () => {
    const { error } = await refetch();
    if (error) toast.show(LL.home.home.newHome.error(), { message: failureReason(error), preset: 'error' });
  };
}
