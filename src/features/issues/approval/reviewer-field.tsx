/*
 * Lets the user pick who is asked to approve an issue, and take them out again. The chosen list
 * belongs to the caller: both sheets append to it and the chips filter it, each by handing a new
 * array to onChange. Users and departments come from separate queries and are mapped to one shape,
 * an entry with a name and a title, so one choice component serves both and the chips can look up
 * a name for either kind.
 */
import { type UseQueryResult } from '@tanstack/react-query';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';

import {
  type IssueReviewerEntry,
  IssueApprovalType,
  isSameReviewer,
  withoutReviewers,
} from '@/features/issues/data/issue-approval';
import { Field, SelectorButton } from '@/features/issues/fields/field';
import { useI18nContext } from '@/i18n/i18n-context';
import { useOverAllDepartmentQuery } from '@/services/look-ups/departments';
import { useGetIssueReviewerUsers } from '@/services/look-ups/users';
import { useListState } from '@/services/query/list-state';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { color, MultiChipField, Text, XStack, YStack } from '@/ui';
import { SingleSelector } from '@/ui/single-selector';

interface Props {
  approvalType: IssueApprovalType | undefined;
  approvers: readonly IssueReviewerEntry[];
  /**
   * Gets the whole new list, not just the entry that was added or removed.
   */
  onChange: (approvers: IssueReviewerEntry[]) => void;
  isDisabled: boolean;
}

/**
 * The id of a chip and of a row in the sheets. A user's entry is its own id, while a department
 * 'd7' becomes 'department/d7' and so can't collide with a user 'd7'. Clearing a chip compares ids
 * made by this function, so chips and filter must both go through it.
 */
const idOf = (reviewer: IssueReviewerEntry) =>
  typeof reviewer === 'string' ? reviewer : `department/${reviewer.departmentID}`;

/** Whom a request asks: people and departments, in the order in which they were chosen. */
export function IssueReviewerSelector({ approvalType, approvers, onChange, isDisabled }: Props) {
  const { LL } = useI18nContext();
  const { issueReview, issueDetails } = LL.issue.issues;
  const { data: user } = useAuthedUser();
  const people = useGetIssueReviewerUsers(user?.userID);
  const departments = useOverAllDepartmentQuery();
  // The title joins only what is there: with a name and an email it reads "name - email", with one
  // of them missing there is no dangling dash.
  const users = (people.data ?? []).map(({ _id, displayName, email }) => ({
    entry: _id,
    name: displayName,
    title: [displayName, email].filter(Boolean).join(' - '),
  }));
  const groups = (departments.data ?? []).map(({ departmentID, name }) => ({
    entry: { type: 'dept' as const, departmentID },
    name,
    title: name,
  }));
  const choices = [...users, ...groups];
  // An entry in neither list, as while the look-ups are still loading, gets an empty title. Its
  // chip keeps its id, so clearing doesn't depend on the name.
  const nameOf = (reviewer: IssueReviewerEntry) =>
    choices.find(({ entry }) => isSameReviewer(entry, reviewer))?.name ?? '';

  // Adding at the end keeps the order of choice, which the chips number when the approval is
  // sequential.
  const sheet = { onChoose: (reviewer: IssueReviewerEntry) => onChange([...approvers, reviewer]), approvers };
  // Nobody can be added before an approval type is set. The clear icons depend on isDisabled
  // alone, so a missing type doesn't keep anyone from being taken out.
  const isLocked = isDisabled || !approvalType;
  return (
    <Field label={issueReview.assignTo()} isRequired>
      <XStack ai="center" gap="$tw3">
        <ReviewerChoice
          {...sheet}
          label={LL.common.user()}
          title={issueReview.assignToPlaceholder()}
          searchPlaceHolder={issueReview.searchUser()}
          query={people}
          choices={users}
          isDisabled={isLocked}
        />
        <ReviewerChoice
          {...sheet}
          label={LL.common.department()}
          title={issueReview.assignToDepartmentPlaceholder()}
          searchPlaceHolder={issueDetails.searchDept()}
          query={departments}
          choices={groups}
          isDisabled={isLocked}
        />
      </XStack>
      {approvers.length > 0 && (
        <YStack pt="$tw1">
          <MultiChipField
            list={approvers.map((reviewer) => ({ id: idOf(reviewer), title: nameOf(reviewer) }))}
            showNumber={approvalType === IssueApprovalType.SEQUENTIAL}
            showClearIcon={!isDisabled}
            onClear={(id) => onChange(approvers.filter((reviewer) => idOf(reviewer) !== id))}
          />
        </YStack>
      )}
    </Field>
  );
}

interface ChoiceProps {
  label: string;
  title: string;
  searchPlaceHolder: string;
  /**
   * Used for its state and for refetching only, so the type of its data doesn't matter; the rows
   * come from choices.
   */
  query: UseQueryResult<unknown>;
  choices: { entry: IssueReviewerEntry; title: string }[];
  approvers: readonly IssueReviewerEntry[];
  onChoose: (reviewer: IssueReviewerEntry) => void;
  isDisabled: boolean;
}

/** Offers those who aren't chosen yet. */
function ReviewerChoice({
  label,
  title,
  searchPlaceHolder,
  query,
  choices,
  approvers,
  onChoose,
  isDisabled,
}: ChoiceProps) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const state = useListState(query);
  // Asks about one entry at a time: nothing left over means that it is already among the
  // approvers. With a chosen, the choices a and b shrink to b.
  const free = choices.filter(({ entry }) => withoutReviewers([entry], approvers).length > 0);
  return (
    <YStack f={1} miw={0}>
      <SelectorButton disabled={isDisabled} onPress={() => setIsOpen(true)}>
        <Text fs={1} numberOfLines={1}>
          {label}
        </Text>
        <ChevronDown size={16} color={color.neutralGray600} />
      </SelectorButton>
      <SingleSelector
        data={free.map(({ entry, title: text }) => ({ id: idOf(entry), title: text, entry }))}
        state={state === 'offline' ? 'failed' : state}
        onRefresh={() => void query.refetch()}
        isRefreshing={query.isRefetching}
        isSheetOpen={isOpen}
        setIsSheetOpen={setIsOpen}
        onSheetOpenChange={setIsOpen}
        onSelectItem={({ entry }) => onChoose(entry)}
        sheetHeaderTitle={title}
        searchPlaceHolder={searchPlaceHolder}
        listEmptyTitle={LL.schedule.schedule.noResults()}
        listEmptyDescription={LL.schedule.schedule.noResultDescription()}
      />
    </YStack>
  );
}
