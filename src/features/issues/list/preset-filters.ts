import { useAtomValue } from 'jotai';

import { SecondaryIssueStatusEnum } from '@/domain/issue-status';
import { type ValueOf } from '@/domain/value-of';
import { type IssueParams, useIssueParams } from '@/features/issues/data/issue-params';
import { authState } from '@/services/session/auth-state';

export const PresetFilter = {
  ALL: 'all',
  OVERDUE: 'overdue',
  MY_ISSUES: 'my-issues',
  MY_APPROVAL_QUEUE: 'my-approval-queue',
} as const;
export type PresetFilter = ValueOf<typeof PresetFilter>;

/** Which preset the list shows, read from its address, and the way to another one. */
export function useIssuePresetFilters() {
  const { params, setLists } = useIssueParams();
  const userID = useAtomValue(authState.userIdAtom) ?? '';
  const presets: Record<PresetFilter, IssueParams> = {
    [PresetFilter.ALL]: {},
    [PresetFilter.OVERDUE]: { qSecStatus: [SecondaryIssueStatusEnum.OVERDUE] },
    [PresetFilter.MY_ISSUES]: { qUser: [userID] },
    [PresetFilter.MY_APPROVAL_QUEUE]: { qApprovers: [userID] },
  };

  const { isDefaultApplied: _, search: _search, sortBy: _sortBy, sortType: _sortType, ...filter } = params;
  const { qStartDate, qEndDate, ...lists } = filter;
  const shown = JSON.stringify(lists);
  const matching = Object.values(PresetFilter).find((preset) => JSON.stringify(presets[preset]) === shown);
  const activeFilter = matching === PresetFilter.ALL && (qStartDate || qEndDate) ? undefined : matching;

  /** One whose own list is filled already, by itself or by the filter screen, shows all issues. */
  function selectPresetFilter(preset: PresetFilter) {
    const names = Object.keys(presets[preset]) as (keyof IssueParams)[];
    const showsAll = names.every((name) => params[name]);
    setLists({
      ...(showsAll ? { qStartDate: undefined, qEndDate: undefined } : presets[preset]),
      // The person's default filter doesn't come back over it.
      isDefaultApplied: true,
    });
  }
  return { activeFilter, selectPresetFilter };
}
