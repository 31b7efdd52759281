/*
 * Lists the members of an issue as chips and lets people add more from a sheet of users. Both ways
 * of changing end in one function, which checks the connection and then sends a map from user ID
 * to either a name, for joining, or null, for leaving. The member map on the issue is the source
 * for the chips, the count and the ticks; the users query only adds emails and the people who
 * could still join.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useMemo, useState } from 'react';

import { IssueStatusEnum } from '@/domain/issue-status';
import { useChangeMembers } from '@/features/issues/data/issue-mutations';
import { type MemberChange } from '@/features/issues/data/issue-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { useListState } from '@/services/query/list-state';
import { Button, MultiChipField, Text, XStack, YStack } from '@/ui';
import { MultiSelector } from '@/ui/multi-selector';

import { type IssueEditorProps } from './use-change-issue';

/** Who hears of the issue. */
export function IssueMember({ issue }: IssueEditorProps) {
  const { LL } = useI18nContext();
  const { filter, issueDetails } = LL.issue.issues;
  const { allowAddMember } = useIssuePermissionController();
  const isResolved = issue.status === IssueStatusEnum.RESOLVED;
  const { mutate } = useChangeMembers(issue);
  const { runWithConnectivityCheck } = useConnectivity();
  // The check returns a function instead of running at once, hence the second pair of parentheses.
  const change = (members: MemberChange) => runWithConnectivityCheck(() => mutate(members))();
  const [isOpen, setIsOpen] = useState(false);
  const users = useOverAllUsersQuery();
  const state = useListState(users);

  // The memo keeps one and the same empty object for an issue without members; a new one on each
  // render would rebuild the list of people every time.
  const members = useMemo(() => issue.memberDetails ?? {}, [issue.memberDetails]);
  const ids = Object.keys(members);
  /** Members first. */
  const people = useMemo(() => {
    // Before the users arrive this map is empty, and members are listed by name alone.
    const emails = new Map(users.data?.map(({ userID, email }) => [userID, email]));
    // Members are left out here because they are already put in front; otherwise they would appear
    // twice. A member whom the users query doesn't know stays in the list this way too.
    const others = (users.data ?? []).filter(({ userID }) => !(userID in members));
    return [
      ...Object.entries(members).map(([id, { name }]) => ({ id, name, email: emails.get(id) })),
      ...others.map(({ userID, displayName, email }) => ({ id: userID, name: displayName, email })),
    ].map((person) => ({ ...person, title: [person.name, person.email].filter(Boolean).join(' - ') }));
  }, [members, users.data]);

  /** Nobody leaves because a tick was taken away: that is what the chips are for. */
  const add = (chosen: string[]) => {
    // With members a and b, a choice of b and c sends only c: b is in already, and the missing a
    // is ignored.
    const joining = people.filter(({ id }) => chosen.includes(id) && !(id in members));
    // The sheet may still be open when the issue becomes resolved, so the status is checked again
    // on saving. Saving without a new person sends nothing.
    if (isResolved || joining.length === 0) return;
    change(Object.fromEntries(joining.map(({ id, name }) => [id, { name }])));
  };

  // The chips can be cleared only while there are at least two members, so the last one can't be
  // removed here. Clearing sends that one ID with null and leaves the others out.
  return (
    <YStack gap="$tw1">
      <XStack ai="center" jc="space-between" flexWrap="wrap">
        <Text bold>
          {issueDetails.members()} {ids.length > 0 && `(${ids.length})`}
        </Text>
        {allowAddMember && (
          <Button variant="link" px={0} disabled={isResolved} onPress={() => setIsOpen(true)}>
            <Button.Icon>
              <Plus size={16} />
            </Button.Icon>
            {issueDetails.addMember()}
          </Button>
        )}
      </XStack>
      <MultiChipField
        list={Object.entries(members).map(([id, { name }]) => ({ id, title: name }))}
        showClearIcon={!isResolved && ids.length > 1}
        onClear={(userID) => change({ [userID]: null })}
      />
      <MultiSelector
        data={people}
        state={state === 'offline' ? 'failed' : state}
        onRefresh={() => void users.refetch()}
        isSheetOpen={isOpen}
        onSheetOpenChange={setIsOpen}
        // Each opening begins with the present members.
        initialSelectedId={isOpen ? ids : null}
        showSelectAll={false}
        sheetHeaderProps={{ title: issueDetails.addMember(), subtitle: filter.assignedUserSubtitle() }}
        searchPlaceHolder={filter.assignedUserSearchPlaceholder()}
        listEmptyProps={{
          title: LL.schedule.schedule.noResults(),
          description: LL.schedule.schedule.noResultDescription(),
        }}
        onSave={add}
      />
    </YStack>
  );
}
