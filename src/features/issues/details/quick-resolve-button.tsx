/*
 * Offers a button that resolves an issue once the person has confirmed it in a dialog. The button
 * only opens the dialog; the mutation starts from the dialog's own button, and both steps go
 * through the connectivity check. Permission decides whether anything is shown, while the status
 * and the approval lock decide whether the buttons can be pressed.
 */
import { memo, useState } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { useApprovalLocks } from '@/features/issues/approval/use-approval-locks';
import { useQuickResolveIssue } from '@/features/issues/data/issue-mutations';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Resolves an issue whatever its status is, after a question. */
export const QuickResolveButton = memo(function QuickResolveButton({ issue }: { issue: Issue }) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueDetails;
  const [isOpen, setIsOpen] = useState(false);
  const { allowEditStatus } = useIssuePermissionController();
  const { runWithConnectivityCheck } = useConnectivity();
  const { mutate, isPending } = useQuickResolveIssue(issue.issueID);
  const { isStatusLocked } = useApprovalLocks(issue.issueID);
  // This return has to stay below the hooks, since React needs them called in the same order on
  // each render.
  if (!allowEditStatus) return null;

  const isResolved = issue.status === IssueStatusEnum.RESOLVED;
  // The dialog closes only on success, so after a failure it stays open and the person can try
  // again. The mutation takes no argument because its hook already has the issue's ID.
  const resolve = () => mutate(undefined, { onSuccess: () => setIsOpen(false) });
  // The dialog's button repeats the status and lock conditions, as either can change while the
  // question is open; isPending keeps a second press from sending twice.
  return (
    <>
      <Button disabled={isResolved || isStatusLocked} onPress={runWithConnectivityCheck(() => setIsOpen(true))}>
        {isResolved ? texts.issueResolved() : texts.resolveThisIssue()}
      </Button>
      <WarningDialog
        // Somebody else may be faster, or the first answer got lost.
        open={isOpen && !isResolved}
        onOpenChange={setIsOpen}
        title={texts.resolveIssue()}
        description={texts.resolveIssueConfirm()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsOpen(false)}>
            {LL.common.cancel()}
          </Button>
          <Button
            disabled={isPending || isResolved || isStatusLocked}
            icon={isPending && <Spinner color="$shade0" />}
            onPress={runWithConnectivityCheck(resolve)}
          >
            {texts.resolve()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
});
