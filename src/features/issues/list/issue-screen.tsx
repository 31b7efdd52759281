/*
 * Takes the parameters from the address and draws the issue list from them, with the search bar,
 * the presets and the select-all row handed to the list as its bar. The same parameters feed the
 * query, the refresh of its rows and the subject, so a change of address moves all three. One
 * selection is made here and passed down, so that the list, the bars and the bulk actions work on
 * the same ticks.
 */
import { useAtomValue } from 'jotai';

import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useIssueParams } from '@/features/issues/data/issue-params';
import { useAllIssueQuery } from '@/features/issues/data/issue-queries';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { Screen, Separator, YStack } from '@/ui';

import { BulkActions } from './bulk-actions';
import { useDefaultFilter } from './default-filter';
import { IssueList } from './issue-list';
import { IssueSearchBar } from './issue-search-bar';
import { IssuesDefaultFilter } from './preset-chips';
import { SelectAll } from './select-all';
import { useIssueSelection } from './selection';

/** The organisation's issues. What the list shows stands in its address. */
export function IssueScreen() {
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { params } = useIssueParams();
  const issues = useAllIssueQuery(params, useDefaultFilter());
  // What was changed here stands in its rows already, but somebody else may have asked for an approval.
  useFreshRows(issues, params);
  // Compared as text, so a new params object with the same content keeps the ticks, while another
  // search or filter gives another text and ends the selection.
  const subject = JSON.stringify(params);
  const selection = useIssueSelection(issues.query.data ?? [], subject);

  return (
    <Screen mb={bottomHeight}>
      <IssueList
        issues={issues}
        subject={subject}
        isSearched={!!params.search}
        selection={selection}
        bar={
          <YStack gap="$tw1" pt="$tw2">
            <IssueSearchBar issues={issues.query.data ?? []} selection={selection} />
            <IssuesDefaultFilter />
            <Separator />
            {selection.isSelecting && <SelectAll {...selection} />}
          </YStack>
        }
      />
      {selection.isSelecting && <BulkActions {...selection} />}
    </Screen>
  );
}
