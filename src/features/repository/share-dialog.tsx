/*
 * Lets the user put together the list of people who may see one or several entries. The choice
 * lives here as a list of user ids: the sheet with all users replaces it on saving, the crosses in
 * the dialog take out one at a time, and nothing leaves the component before the confirm button
 * passes the whole list to onConfirm. Dialog and sheet take turns, steered by one flag.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Share from 'lucide-react-native/icons/share-2';
import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useOverAllUsersQuery } from '@/services/look-ups/users';
import { useListState } from '@/services/query/list-state';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { AlertDialog, Button, color, ScrollView, Separator, Spinner, Text, XStack } from '@/ui';
import { MultiSelector } from '@/ui/multi-selector';

import { type RepositoryEntity } from './repository-repository';

interface Props {
  /** What is shared, in short. */
  name: string;
  /** Nothing when several things are shared at once: then the people that are chosen here replace those of each. */
  entity: RepositoryEntity | undefined;
  /**
   * While true, the controls that change the choice, cancel or confirm are disabled, so the list
   * on screen stays the one that was sent.
   */
  isPending: boolean;
  /**
   * Receives the complete new list, not the difference. If a and b had access and b was removed,
   * it gets just a.
   */
  onConfirm: (userIDs: string[]) => void;
  onClose: () => void;
}

/**
 * One array for all renders. A fresh [] in its place would change `before` each time and make the
 * memo of people useless.
 */
const nobody: string[] = [];

/** Chooses with whom something is shared. */
export function ShareDialog({ name, entity, isPending, onConfirm, onClose }: Props) {
  const { LL } = useI18nContext();
  const { shareModal, share } = LL.repository;
  // Undefined until the user is loaded; up to then the filter below takes nobody out.
  const ownID = useAuthedUser().data?.userID;
  const users = useOverAllUsersQuery();
  // Tells a name that is still loading, shown as '…', from one that isn't among the users, shown
  // as '-'. For the sheet 'offline' is passed on as 'failed'.
  const usersState = useListState(users);
  // Also decides whether an empty choice may be confirmed: it may if someone had access before.
  // For several entries at once this is empty, so there at least one person has to be chosen.
  const before = entity?.sharedUsers ?? nobody;
  // Takes `before` only at the first render. Another entity needs a newly mounted dialog, or the
  // choice made for the previous one would stay.
  const [chosen, setChosen] = useState(before);
  const [isChoosing, setIsChoosing] = useState(false);

  // Built from all users, not from the filtered people, so a name is found for each chosen id that
  // the look-up knows.
  const names = useMemo(() => new Map(users.data?.map((user) => [user.userID, user.displayName])), [users.data]);
  // The own account is kept if the entry is already shared with it: otherwise it would be among
  // the chosen without a line in the sheet where it can be unticked. A user without an email gets
  // the name alone, with no dangling dash.
  const people = useMemo(
    () =>
      (users.data ?? [])
        // Nobody shares with themselves.
        .filter(({ userID }) => userID !== ownID || before.includes(userID))
        .map(({ userID, displayName, email }) => ({
          id: userID,
          title: [displayName, email].filter(Boolean).join(' - '),
        })),
    [users.data, ownID, before],
  );

  // The flag closes the one as it opens the other. Both stay rendered in this component, so the
  // choice outlives the way to the sheet and back.
  return (
    <>
      {/* The sheet takes its place: two layers would both want the focus. */}
      <AlertDialog open={!isChoosing} onOpenChange={onClose}>
        <AlertDialog.Portal>
          <AlertDialog.Overlay />
          <AlertDialog.Content gap="$tw2" w="90%" maw={480}>
            <AlertDialog.Header>
              <Share size={20} color={color.primary} />
              <AlertDialog.Title f={1} lineHeight="$title" numberOfLines={2}>
                {share()} {name}
              </AlertDialog.Title>
            </AlertDialog.Header>
            <Text caption gray>
              {shareModal.addUser()}
            </Text>
            <Button
              variant="outlined"
              jc="space-between"
              disabled={isPending}
              iconAfter={<ChevronDown size={20} color={color.primary} />}
              onPress={() => setIsChoosing(true)}
            >
              {shareModal.selectUsers()}
            </Button>
            <Separator my="$tw2" />
            <Text caption gray>
              {shareModal.sharedUsers()}
            </Text>
            <ScrollView nestedScrollEnabled mah={300}>
              {entity && (
                <XStack ai="center" gap="$tw2" py="$tw2">
                  <Text f={1}>{entity.owner}</Text>
                  <Text bold>{shareModal.creator()}</Text>
                </XStack>
              )}
              {chosen.map((id) => (
                <XStack key={id} ai="center" gap="$tw2">
                  <Text f={1}>{names.get(id) ?? (usersState === 'loading' ? '…' : '-')}</Text>
                  <Button
                    variant="link"
                    p="$tw2.5"
                    disabled={isPending}
                    aria-label={`${LL.common.clear()}: ${names.get(id) ?? ''}`}
                    onPress={() => setChosen(chosen.filter((one) => one !== id))}
                  >
                    <X size={20} color={color.neutralGray600} />
                  </Button>
                </XStack>
              ))}
            </ScrollView>
            <XStack jc="flex-end" gap="$tw3">
              <Button variant="outlined" disabled={isPending} onPress={onClose}>
                {LL.common.cancel()}
              </Button>
              <Button
                // An empty choice ends the sharing of what was shared.
                disabled={isPending || (chosen.length === 0 && before.length === 0)}
                icon={isPending ? <Spinner color="$shade0" /> : undefined}
                onPress={() => onConfirm(chosen)}
              >
                {shareModal.share()}
              </Button>
            </XStack>
          </AlertDialog.Content>
        </AlertDialog.Portal>
      </AlertDialog>
      <MultiSelector
        data={people}
        state={usersState === 'offline' ? 'failed' : usersState}
        isRefreshing={users.isRefetching}
        onRefresh={() => void users.refetch()}
        isSheetOpen={isChoosing}
        onSheetOpenChange={setIsChoosing}
        sheetHeaderProps={{ title: shareModal.user() }}
        searchPlaceHolder={LL.issue.issues.issueReview.searchUser()}
        listEmptyProps={{
          height: 0,
          title: LL.schedule.schedule.noResults(),
          description: LL.schedule.schedule.noResultDescription(),
        }}
        initialSelectedId={chosen}
        onSave={setChosen}
      />
    </>
  );
}
