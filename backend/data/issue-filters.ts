import { table } from '#store';

/** A filter of the issue list that somebody has saved. */
export interface IssueFilter {
  issueTrackerFilterID: string;
  userID: string;
  filterName: string;
  isDefault: boolean;
  /** Parameters of the list's address. */
  filterDetail: Record<string, unknown>;
}

export const issueFilters = table<IssueFilter>({
  id: (filter) => filter.issueTrackerFilterID,
  sample: () => [],
  inState: (filter) => filter,
});
