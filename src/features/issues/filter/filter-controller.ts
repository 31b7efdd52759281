/*
 * Keeps a draft of the issue list's parameters, begun from the current ones and changed only here
 * until updateFilter puts it into the route's query. Resetting opens the list without a query, and
 * so does a successful save.
 */
import { useState } from 'react';

import { type IssueParams, useIssueParams } from '@/features/issues/data/issue-params';
import { useSaveIssueCustomFilter } from '@/features/issues/data/saved-filters';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

/** Edits the parameters of the issue list, which gets them with "Apply". */
export function useFilterController() {
  const { params } = useIssueParams();
  const { replace } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const [filter, setFilter] = useState<IssueParams>(params);
  const { mutate, isPending } = useSaveIssueCustomFilter();
  const resetFilter = () => replace(ROUTE.issues);

  return {
    filter,
    changeFilter: (changes: IssueParams) => setFilter((current) => ({ ...current, ...changes })),
    // The flag keeps the default filter away: an emptied draft would otherwise look like an
    // unfiltered list, and useDefaultFilter would fill it again.
    updateFilter: () => replace({ pathname: ROUTE.issues, query: { ...filter, isDefaultApplied: true } }),
    resetFilter,
    isSaving: isPending,
    saveFilter: (filterName: string) =>
      runWithConnectivityCheck(() => mutate({ filterName, filterDetail: filter }, { onSuccess: resetFilter }))(),
  };
}

export type FilterController = ReturnType<typeof useFilterController>;
