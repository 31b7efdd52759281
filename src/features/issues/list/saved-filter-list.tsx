/*
 * Lists the person's saved filters in a sheet, each with a switch that makes it the default and a
 * button that deletes it. Choosing a row reads its stored detail into issue parameters and sets
 * them, and the issue list follows from there. Whether the sheet is open belongs to the caller.
 */
import Trash from 'lucide-react-native/icons/trash-2';
import { useEffect } from 'react';

import { readIssueParams, useIssueParams } from '@/features/issues/data/issue-params';
import { type IssueCustomFilter } from '@/features/issues/data/issue-repository';
import {
  useDeleteIssueCustomFilter,
  useGetIssueCustomFilter,
  useUpdateIssueCustomFilter,
} from '@/features/issues/data/saved-filters';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useListState } from '@/services/query/list-state';
import { Button, color, Separator, Switch, Text, XStack } from '@/ui';
import { SingleSelector } from '@/ui/single-selector';

interface Props {
  isOpen: boolean;
  setIsOpen: (isOpen: boolean) => void;
}

/** The person's own filters: one press shows their issues. */
export function SavedFilterList({ isOpen, setIsOpen }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.savedFilters;
  // isDefaultApplied is added after the spread of the stored detail, so it is true whatever the
  // detail says.
  const { setAll } = useIssueParams();
  const query = useGetIssueCustomFilter();
  // The selector gets 'failed' where this says 'offline'; the other states go through as they are.
  const state = useListState(query);
  const { refetch } = query;
  // Asks again at each opening, so that the sheet doesn't stay with what an earlier fetch brought.
  // Closing changes isOpen too, but asks for nothing.
  useEffect(() => {
    if (isOpen) void refetch();
  }, [isOpen, refetch]);

  // The whole filter travels with its row, because choosing needs its filterDetail and the row's
  // actions need the filter itself. Before there is data, the list is empty.
  const filters = (query.data ?? []).map((filter) => ({
    id: filter.issueTrackerFilterID,
    title: filter.filterName,
    filter,
  }));
  return (
    <SingleSelector
      data={filters}
      state={state === 'offline' ? 'failed' : state}
      onRefresh={() => void refetch()}
      isSheetOpen={isOpen}
      setIsSheetOpen={setIsOpen}
      onSheetOpenChange={setIsOpen}
      onSelectItem={({ filter }) => setAll({ ...readIssueParams(filter.filterDetail), isDefaultApplied: true })}
      sheetHeaderTitle={texts.mySavedFilters()}
      searchPlaceHolder={texts.filterSearch()}
      listEmptyTitle={LL.schedule.schedule.noResults()}
      listEmptyDescription={LL.schedule.schedule.noResultDescription()}
      customListItemAction={({ filter }) => <SavedFilterActions filter={filter} onChanged={() => setIsOpen(false)} />}
    />
  );
}

/**
 * A changed default closes the sheet through onChanged, but only once the update has succeeded; a
 * deletion leaves it open. Each of the two controls is disabled only while its own request is
 * under way.
 */
function SavedFilterActions({ filter, onChanged }: { filter: IssueCustomFilter; onChanged: () => void }) {
  const { LL } = useI18nContext();
  const { issueTrackerFilterID: filterID, filterName, isDefault } = filter;
  // Wraps an action and gives a function back. The switch wraps anew for each change, because it
  // needs the new value, and so has to call the result itself; the delete button passes it on as
  // its handler.
  const { runWithConnectivityCheck } = useConnectivity();
  const update = useUpdateIssueCustomFilter();
  const remove = useDeleteIssueCustomFilter();
  const label = LL.issue.issues.savedFilters.default();
  return (
    // A press between the two doesn't choose the row.
    <XStack ai="center" gap="$tw2" onPress={(event) => event.stopPropagation()}>
      <Text caption>{label}</Text>
      <Switch
        aria-label={`${label}: ${filterName}`}
        checked={isDefault}
        disabled={update.isPending}
        onCheckedChange={(isOn) =>
          runWithConnectivityCheck(() => update.mutate({ filter, isDefault: isOn }, { onSuccess: onChanged }))()
        }
      >
        <Switch.Thumb />
      </Switch>
      <Separator vertical als="stretch" />
      <Button
        variant="ghost"
        p="$tw2"
        aria-label={`${LL.common.delete()} ${filterName}`}
        disabled={remove.isPending}
        onPress={runWithConnectivityCheck(() => remove.mutate(filterID))}
      >
        <Trash size={20} color={color.neutralGray800} />
      </Button>
    </XStack>
  );
}
