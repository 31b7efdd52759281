/*
 * Offers editing and marking for the issues chosen in the list. The selection is split by
 * unreadStatus, so that each mark button counts and sends just the issues it would change. Editing
 * goes to another route with the IDs in its query; marking stays here and ends the selection once
 * it succeeds.
 */
import { namingIssues } from '@/features/issues/bulk-edit/edited-issues';
import { useUpdateReadStatus } from '@/features/issues/data/issue-mutations';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Button, YStack } from '@/ui';

import { type IssueSelection } from './selection';

/** What can be done with the ticked issues. It leaves the list in use. */
export function BulkActions({ selected, stop }: Pick<IssueSelection, 'selected' | 'stop'>) {
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { mutate, isPending } = useUpdateReadStatus();

  const idsOf = (issues: typeof selected) => issues.map(({ issueID }) => issueID);
  const unread = idsOf(selected.filter(({ unreadStatus }) => unreadStatus));
  const read = idsOf(selected.filter(({ unreadStatus }) => !unreadStatus));
  // Gives a handler and sends nothing yet, so it can be called while drawing. After a failure stop
  // isn't called, and the same issues remain chosen for another try.
  const mark = (issueIDs: string[], hasRead: boolean) =>
    runWithConnectivityCheck(() => mutate({ issueIDs, hasRead }, { onSuccess: stop }));

  return (
    <YStack gap="$tw2" px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button
        disabled={selected.length === 0}
        onPress={runWithConnectivityCheck(() =>
          push({ pathname: '/issues/bulkEdit', query: namingIssues(idsOf(selected)) }),
        )}
      >
        {`Edit (${selected.length}) Selected`}
      </Button>
      <Button variant="outlined" disabled={unread.length === 0 || isPending} onPress={mark(unread, true)}>
        {`Mark as Read (${unread.length})`}
      </Button>
      <Button variant="outlined" disabled={read.length === 0 || isPending} onPress={mark(read, false)}>
        {`Mark as Unread (${read.length})`}
      </Button>
    </YStack>
  );
}
