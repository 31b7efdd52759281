/*
 * Collects new values for some fields and sends them in one mutation for all issues that the
 * address names. Each field adds its part to the shared change through choose, and the button
 * hands that change and the ids to the mutation. Only success clears the list's selection and
 * leaves the screen. Rights decide whether status, due date, department and user are shown, while
 * flag and priority are there for everyone. A single issue under approval locks the status for the
 * whole batch.
 */
import { useAtom, useSetAtom } from 'jotai';

import { dayjs } from '@/domain/dates';
import { IssueStatusEnum } from '@/domain/issue-status';
import { useUpdateIssueMutation } from '@/features/issues/data/issue-mutations';
import { useIssueUnderApproval } from '@/features/issues/data/issue-queries';
import { type IssueChange } from '@/features/issues/data/issue-usecase';
import { ChoiceField } from '@/features/issues/fields/choice-field';
import { DateTimeField } from '@/features/issues/fields/date-time-field';
import { DepartmentField, FlagField, PriorityField, UserField } from '@/features/issues/fields/issue-fields';
import { issueSelectionAtom } from '@/features/issues/list/selection';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useLeaveInFront, useRouter } from '@/services/navigation/use-router';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button, Screen, ScreenHeader, ScrollView, Text, YStack } from '@/ui';
import { DefaultTimeType } from '@/ui/date-time-sheet';

import { chosenChangeAtom, useEditedIssues } from './edited-issues';

/**
 * The only statuses on offer. In review can't be chosen; it appears just as the text of the locked
 * field.
 */
const { OPEN, IN_PROGRESS, RESOLVED, BLOCKED } = IssueStatusEnum;

/** Changes the same fields of several issues. What isn't chosen stays as it is in each of them. */
export function BulkEdit() {
  const { LL } = useI18nContext();
  const { filter, issueDetails, newIssue } = LL.issue.issues;
  const { back } = useRouter();
  const leaveInFront = useLeaveInFront();
  const rights = useIssuePermissionController();
  const { runWithConnectivityCheck } = useConnectivity();
  const { mutate, isPending } = useUpdateIssueMutation();
  const setSelection = useSetAtom(issueSelectionAtom);
  // The store is named because namingIssues empties the same cell from outside React when a new
  // bulk edit begins; both have to mean the same store.
  const [change, setChange] = useAtom(chosenChangeAtom, { store: rootStateStore });

  const issueIDs = useEditedIssues();
  // The status is locked while this loads too, so none can be picked before it is known whether an
  // issue is under approval. If one is, the field shows it, for example as "JC-2: In Review".
  const { data: reviewed, isLoading: isReviewUnknown } = useIssueUnderApproval(issueIDs);
  // Merges instead of replacing: a priority followed by a status leaves both in the change, while
  // a second status takes the place of the first.
  const choose = (fields: IssueChange) => setChange((current) => ({ ...current, ...fields }));
  // The fields treat the change as if it were a single issue that they show and edit.
  const field = { issue: change, onChange: choose };
  // Clearing the due date leaves its key behind with undefined, so the values are checked and not
  // the keys: { dueDate: undefined } counts as empty, just like {}.
  const isEmpty = issueIDs.length === 0 || Object.values(change).every((value) => value === undefined);
  // Runs on success only. After a failure the screen, the selection and the chosen values stay for
  // another try.
  const end = () => {
    setSelection(undefined);
    // Goes back to the list only if this screen is still in front. The selection above is cleared
    // either way, as the change has been made.
    leaveInFront(() => returnTo(ROUTE.issues));
  };

  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>Bulk Edit</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView f={1}>
        {/* What is chosen while the change is on its way would go with the screen, unsent. */}
        <YStack gap="$tw4" p="$tw4" pointerEvents={isPending ? 'none' : 'auto'} opacity={isPending ? 0.5 : 1}>
          <Text>
            {`Use the dropdown below to update each issue details for the selected ${issueIDs.length} issue(s).`}
          </Text>
          {rights.allowEditStatus && (
            <ChoiceField
              label={filter.status()}
              placeholder={issueDetails.selectStatus()}
              isDisabled={isReviewUnknown || !!reviewed}
              options={[
                { id: OPEN, title: LL.common.open() },
                { id: RESOLVED, title: LL.common.resolved() },
                { id: IN_PROGRESS, title: LL.common['in-progress']() },
                { id: BLOCKED, title: LL.common.blocked() },
              ]}
              value={reviewed ? reviewed.status : change.status}
              valueText={`${reviewed?.issueSequenceID}: ${LL.common['in-review']()}`}
              onChange={({ id }) => choose({ status: id as IssueStatusEnum })}
            />
          )}
          <FlagField {...field} />
          {rights.allowEditDueDate && (
            <DateTimeField
              label={newIssue.dueDate()}
              value={change.dueDate}
              enableAfter={dayjs().subtract(1, 'day').toDate()}
              defaultTimeType={DefaultTimeType.END}
              onChange={(dueDate) => choose({ dueDate })}
              onClear={() => choose({ dueDate: undefined })}
            />
          )}
          {rights.allowEditAssignedDepartment && <DepartmentField {...field} />}
          {rights.allowEditAssignedUser && <UserField {...field} />}
          <PriorityField {...field} />
        </YStack>
      </ScrollView>
      <YStack px="$tw4" py="$tw2">
        <Button
          disabled={isEmpty || isPending}
          onPress={runWithConnectivityCheck(() => mutate({ issueIDs, change }, { onSuccess: end }))}
        >
          {isPending ? 'Loading' : 'Update Issue(s)'}
        </Button>
      </YStack>
    </Screen>
  );
}
