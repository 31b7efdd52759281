/*
 * Shows a translated title, the reason if there is one, and a retry button, announced as an alert.
 * `ListEmptyItem` gets height 0, because no picture stands above the texts.
 */
import { YStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { ListEmptyItem } from './list-empty-item';

/** Stands in a list whose rows couldn't be fetched. */
export function ListFailedItem({ reason, onRetry }: { reason?: string; onRetry?: () => void }) {
  const { LL } = useI18nContext();
  return (
    <YStack ai="center" pb="$tw5" role="alert">
      <ListEmptyItem height={0} title={LL.home.home.newHome.error()} description={reason} />
      <Button variant="outlined" onPress={onRetry}>
        {LL.common.retry()}
      </Button>
    </YStack>
  );
}
