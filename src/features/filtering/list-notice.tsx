import { useI18nContext } from '@/i18n/i18n-context';
import { type ListState } from '@/services/query/list-state';
import { failureReason } from '@/services/query/mutation-failure';
import { ListEmptyItem, ListFailedItem, Spinner } from '@/ui';

interface Props {
  /** What `useListState` says of the query. */
  state: ListState;
  /** Why it failed, if the person should read it. */
  error?: unknown;
  onRetry: () => void;
  /** What the person reads when only the server has the items; by default that the phone is offline. */
  offlineTexts?: { title: string; description: string };
}

/** Stands where nothing can be shown, and says why. */
export function ListNotice({ state, error, onRetry, offlineTexts }: Props) {
  const { LL } = useI18nContext();
  const { youAreOffline, youAreOfflineDescription } = LL.home.home.offline;
  const { noResults, noResultDescription } = LL.schedule.schedule;
  switch (state) {
    case 'loading':
      return <Spinner size="large" color="$primary" py="$tw10" />;
    case 'failed':
      return <ListFailedItem reason={error ? failureReason(error) : undefined} onRetry={onRetry} />;
    case 'offline':
      return (
        <ListEmptyItem height={0} title={youAreOffline()} description={youAreOfflineDescription()} {...offlineTexts} />
      );
    case 'ready':
      return <ListEmptyItem height={0} title={noResults()} description={noResultDescription()} />;
  }
}
