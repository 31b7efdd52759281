/*
 * Shows the queried issues as cards in a ScrollingList and loads further pages near its end. The
 * selection comes from the parent and decides what a press does: it opens the issue's details, or
 * adds the issue while a selection is being made.
 */
import { type ReactElement } from 'react';

import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { type useAllIssueQuery } from '@/features/issues/data/issue-queries';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';

import { IssueCard } from './issue-card';
import { type IssueSelection } from './selection';

interface Props {
  issues: ReturnType<typeof useAllIssueQuery>;
  /** What they are searched and filtered by. */
  subject: string;
  isSearched: boolean;
  selection: IssueSelection;
  bar: ReactElement;
}

export function IssueList({ issues: { query, restart }, subject, isSearched, selection, bar }: Props) {
  const { push } = useRouter();
  const { isSelecting, isSelected, add, toggle } = selection;

  const press = (issueID: string) =>
    isSelecting ? add(issueID) : push({ pathname: ROUTE[ROUTE_NAME.ISSUE_DETAILS], query: { issueID } });
  // Refreshing goes through restart rather than the query's own refetch. The selection is also
  // passed as extraData, as the items themselves don't change when one is ticked and their rows
  // would otherwise not be drawn again.
  return (
    <ScrollingList
      items={query.data ?? []}
      query={{ isRefetching: query.isRefetching, refetch: restart }}
      state={useListState(query)}
      subject={subject}
      isSearched={isSearched}
      header={<></>}
      bar={bar}
      keyExtractor={({ issueID }) => issueID}
      extraData={selection}
      renderItem={({ item }) => (
        <IssueCard
          issue={item}
          onPress={press}
          isSelected={isSelecting ? isSelected(item.issueID) : undefined}
          onToggle={toggle}
        />
      )}
      onEndReachedThreshold={0.8}
      onEndReached={() => void loadMore(query)}
      ListFooterComponent={<NextPage query={query} />}
    />
  );
}
