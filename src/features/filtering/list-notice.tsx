import { useI18nContext } from '@/i18n/i18n-context';
import { type ListState } from '@/services/query/list-state';
import { failureReason } from '@/services/query/mutation-failure';
import { ListEmptyItem, ListFailedItem, Spinner, Text, YStack } from '@/ui';

type Texts = { title: string; description: string };

interface Props {
  /** What `useListState` says of the query. */
  state: ListState;
  /** Why it failed, if the person should read it. */
  error?: unknown;
  onRetry: () => void;
  /** What a long wait is for. */
  loadingText?: string;
  /** What the person reads when only the server has the items; by default that the phone is offline. */
  offlineTexts?: Texts;
  /** What an empty list says; by default that nothing was found. */
  emptyTexts?: Texts;
  /** Only then may other words find something. */
  isSearched?: boolean;
}

/** Stands where nothing can be shown, and says why. */
export function ListNotice({ state, error, onRetry, loadingText, offlineTexts, emptyTexts, isSearched }: Props) {
  const { LL } = useI18nContext();
  const { youAreOffline, youAreOfflineDescription } = LL.home.home.offline;
  const { noResults, noResultDescription } = LL.schedule.schedule;
  switch (state) {
    case 'loading':
      return (
        <YStack ai="center" gap="$tw3" py="$tw10">
          <Spinner size="large" color="$primary" />
          {!!loadingText && <Text gray>{loadingText}</Text>}
        </YStack>
      );
    case 'failed':
      return <ListFailedItem reason={error ? failureReason(error) : undefined} onRetry={onRetry} />;
    case 'offline':
      return (
        <ListEmptyItem height={0} title={youAreOffline()} description={youAreOfflineDescription()} {...offlineTexts} />
      );
    case 'ready':
      return (
        <ListEmptyItem
          height={0}
          title={noResults()}
          description={isSearched ? noResultDescription() : undefined}
          {...emptyTexts}
        />
      );
  }
}
