import { useMutationState } from '@tanstack/react-query';
import { useMemo } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useQuery } from '@/services/query/queries';
import { eachOnce, usePagedQuery } from '@/services/query/use-paged-query';

import { IssueApprovalStatus } from './issue-approval';
import { getListedIssues, issueQueryKey } from './issue-cache';
import { membersKey, updateKey } from './issue-mutations';
import { type IssueParams } from './issue-params';
import { issueRepository } from './issue-repository';
import { type IssueChange, issueUsecase, type MemberChange, PAGE_SIZE, withMembers } from './issue-usecase';

const joinIssues = eachOnce(
  (page: Issue[]) => page,
  ({ issueID }) => issueID,
);

/** The issues that these parameters let through. */
export function useAllIssueQuery({ isDefaultApplied: _, ...params }: IssueParams, enabled = true) {
  return usePagedQuery({
    queryKey: issueQueryKey.GET_ALL_ISSUES(params),
    fetchPage: (page) => issueUsecase.getAllIssue(params, page),
    getNextPage: (last, _pages, page) => (last.length >= PAGE_SIZE ? page + 1 : undefined),
    join: joinIssues,
    enabled,
  });
}

/** One issue, with the changes that are still on their way to the server. */
export function useIssueQuery(issueID: string) {
  const { isOffline } = useConnectivity();
  const query = useQuery({
    queryKey: issueQueryKey.GET_ISSUE(issueID),
    queryFn: () => issueUsecase.getIssueByID(issueID),
    // After a reload it would wait for the network, and then fail.
    enabled: !isOffline,
    // Others work on it, too.
    refetchOnMount: 'always',
  });
  const changes = useMutationState({
    filters: { mutationKey: updateKey(issueID), status: 'pending' },
    select: ({ state }) => state.variables as IssueChange,
  });
  const memberChanges = useMutationState({
    filters: { mutationKey: membersKey(issueID), status: 'pending' },
    select: ({ state }) => state.variables as MemberChange,
  });
  const { data } = query;
  return useMemo(() => {
    const changing: IssueChange = Object.assign({}, ...changes);
    const memberDetails = withMembers(data?.memberDetails, Object.assign({}, ...memberChanges));
    return { issue: data && { ...data, ...changing, memberDetails }, changing, query };
  }, [data, changes, memberChanges, query]);
}

/** The request for an issue's approval. Until it is known, nothing that it may lock can be changed. */
export function useGetIssueApprovalDetails(issueID: string) {
  return useQuery({
    queryKey: issueQueryKey.GET_APPROVAL(issueID),
    queryFn: () => issueRepository.getIssueApprovalDetails(issueID),
    // Others answer it.
    refetchOnMount: 'always',
  });
}

/** The first of these issues that waits for an approval, or null. People may also review an issue without one. */
export function useIssueUnderApproval(issueIDs: string[]) {
  return useQuery({
    queryKey: ['issue-under-approval', issueIDs],
    queryFn: async () => {
      const reviewed = getListedIssues(issueIDs).filter(({ status }) => status === IssueStatusEnum.IN_REVIEW);
      const requests = await Promise.all(
        reviewed.map(({ issueID }) => issueRepository.getIssueApprovalDetails(issueID)),
      );
      return reviewed.find((_, place) => requests[place]!.status === IssueApprovalStatus.PENDING) ?? null;
    },
    refetchOnMount: 'always',
  });
}
