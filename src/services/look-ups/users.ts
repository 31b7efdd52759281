import { dataOf } from '@/services/api/data-of';
import { queryOptions, useQuery } from '@/services/query/queries';
import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';

export const allUsers = queryOptions({
  queryKey: userQueryKey.GET_ALL_USERS,
  queryFn: async () => dataOf(await userUsecase.getAllUsers()) ?? [],
  gcTime: Infinity,
});

export const useAllUsersQuery = () => useQuery(allUsers);

/** People whose reports the user may see. */
export function useAllWithDataVisibilityQuery() {
  return useQuery({
    queryKey: userQueryKey.GET_ALL_WITH_DATA_VISIBILITY,
    queryFn: () => userUsecase.getAllWithDataVisibility(),
    refetchOnWindowFocus: false,
  });
}

/** Also those whose data the user may not see. */
export function useOverAllUsersQuery() {
  return useQuery({
    queryKey: [...userQueryKey.GET_ALL_USERS, 'over-all'],
    queryFn: async () => dataOf(await userUsecase.getOverAllUsers()) ?? [],
  });
}

/** Who may approve what this person asks for. No request without a requester. */
export function useGetIssueReviewerUsers(requesterID: string | undefined) {
  return useQuery({
    queryKey: [...userQueryKey.GET_ISSUE_REVIEWER_USERS, requesterID],
    queryFn: () => userUsecase.getIssueReviewerUsers(requesterID ?? ''),
    enabled: Boolean(requesterID),
  });
}
