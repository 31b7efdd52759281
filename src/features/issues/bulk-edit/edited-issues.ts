import { useAtomValue } from 'jotai';

import { type IssueChange } from '@/features/issues/data/issue-usecase';
import { type Query } from '@/services/navigation/href';
import { useRouter } from '@/services/navigation/use-router';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** Servers refuse an address that is much longer. */
const MOST_IN_ADDRESS = 50;

/** The last list that was too long for an address, with the key that stands there. */
const longListAtom = personalCell({ key: '', issueIDs: [] as string[] }, { storedAs: 'bulk-edit-issues' });

/** What is chosen for the edited issues. It outlives a reload; whoever opens the bulk edit from the list begins anew. */
export const chosenChangeAtom = personalCell<IssueChange>({}, { storedAs: 'bulk-edit-change' });

/** How the address of a new bulk edit names these issues. */
export function namingIssues(issueIDs: string[]): Query {
  rootStateStore.set(chosenChangeAtom, {});
  if (issueIDs.length <= MOST_IN_ADDRESS) return { issueIds: issueIDs };
  const key = `list-${Date.now()}`;
  rootStateStore.set(longListAtom, { key, issueIDs });
  return { issueListKey: key };
}

/** Those that the screen's address names. */
export function useEditedIssues(): string[] {
  const { query } = useRouter();
  const { key, issueIDs } = useAtomValue(longListAtom, { store: rootStateStore });
  return query.issueListKey === key ? issueIDs : [query.issueIds ?? []].flat();
}
