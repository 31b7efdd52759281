import { type InfiniteData } from '@tanstack/react-query';

import { type Issue } from '@/domain/issue';
import { queryClient } from '@/services/query/query-client';

import { type IssueParams } from './issue-params';

const ALL_ISSUES = 'all-issues';

export const issueQueryKey = {
  GET_ALL_ISSUES: (params: IssueParams) => [ALL_ISSUES, params] as const,
  GET_APPROVAL: (issueID: string) => ['issue-review-detail', issueID] as const,
  GET_ISSUE: (issueID: string) => ['issue', issueID] as const,
};

export type IssuePages = InfiniteData<Issue[], number>;

/**
 * Puts what the server has accepted into the issue and into its row of every list: these fields alone, because others
 * may have changed meanwhile. Then the issue is asked for again; a reply that is older than the change comes to nothing.
 */
export function writeIssues(issueIDs: readonly string[], fields: Partial<Issue>): void {
  const changing = new Set(issueIDs);
  const write = (issue: Issue) => (changing.has(issue.issueID) ? { ...issue, ...fields } : issue);
  queryClient.setQueriesData<IssuePages>(
    { queryKey: [ALL_ISSUES] },
    (list) => list && { ...list, pages: list.pages.map((page) => page.map(write)) },
  );
  for (const issueID of issueIDs) {
    const queryKey = issueQueryKey.GET_ISSUE(issueID);
    queryClient.setQueryData<Issue>(queryKey, (issue) => issue && write(issue));
    void queryClient.invalidateQueries({ queryKey });
  }
}

/** Others work on the issue, too: the person should see what they did, and why something was refused. */
export function lookAgain(issueID: string): void {
  void queryClient.invalidateQueries({ queryKey: issueQueryKey.GET_ISSUE(issueID) });
  void queryClient.invalidateQueries({ queryKey: issueQueryKey.GET_APPROVAL(issueID) });
}

/** Those of these issues that a list shows. */
export function getListedIssues(issueIDs: readonly string[]): Issue[] {
  const wanted = new Set(issueIDs);
  const lists = queryClient.getQueriesData<IssuePages>({ queryKey: [ALL_ISSUES] });
  const listed = lists.flatMap(([, list]) => list?.pages.flat() ?? []).filter(({ issueID }) => wanted.has(issueID));
  return [...new Map(listed.map((issue) => [issue.issueID, issue])).values()];
}

/** For changes that the app can't tell in full: these issues, and every list from its first page on, are asked for anew. */
export function forgetIssues(issueIDs: readonly string[]): void {
  for (const issueID of issueIDs) queryClient.removeQueries({ queryKey: issueQueryKey.GET_ISSUE(issueID) });
  void queryClient.resetQueries({ queryKey: [ALL_ISSUES] });
}
