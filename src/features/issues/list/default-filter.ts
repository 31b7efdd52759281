import { useEffect, useEffectEvent } from 'react';

import { isFiltered, readIssueParams, useIssueParams } from '@/features/issues/data/issue-params';
import { useGetIssueCustomFilter } from '@/features/issues/data/saved-filters';

/** Filters a list that nothing filters by what the person has made the default. Gives whether that is settled. */
export function useDefaultFilter(): boolean {
  const { params, setAll } = useIssueParams();
  const { data: filters, isLoading } = useGetIssueCustomFilter();
  const isOpen = !params.isDefaultApplied && !isFiltered(params);
  const detail = isOpen ? filters?.find(({ isDefault }) => isDefault)?.filterDetail : undefined;
  const isDue = detail !== undefined;

  const apply = useEffectEvent(() => setAll({ ...readIssueParams(detail ?? {}), isDefaultApplied: true }));
  useEffect(() => {
    if (isDue) apply();
  }, [isDue]);

  return !isDue && !(isOpen && isLoading);
}
