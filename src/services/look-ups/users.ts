import { useQuery } from '@tanstack/react-query';

import { userQueryKey } from '@/services/users/user-query-key';
import { userUsecase } from '@/services/users/user-usecase';

export function useAllUsersQuery() {
  return useQuery({ queryKey: userQueryKey.GET_ALL_USERS, queryFn: () => userUsecase.getAllUsers() });
}

/** Also those whose data the user may not see. Gives the list itself. */
export function useOverAllUsersQuery() {
  return useQuery({
    queryKey: [...userQueryKey.GET_ALL_USERS, 'over-all'],
    queryFn: () => userUsecase.getOverAllUsers(),
    select: (reply) => reply.data?.data,
  });
}

export interface IssueReviewer {
  _id: string;
  displayName: string;
  email: string;
}

/** Who may approve what this person asks for. Gives the list itself; no request without a requester. */
export function useGetIssueReviewerUsers(requesterID: string | undefined) {
  return useQuery({
    queryKey: [...userQueryKey.GET_ISSUE_REVIEWER_USERS, requesterID],
    queryFn: () => userUsecase.getIssueReviewerUsers(requesterID ?? ''),
    select: ({ data: reply }) => reviewersIn(reply.data),
    enabled: Boolean(requesterID),
  });
}

/** Some servers send the list without the usual envelope. */
function reviewersIn(body: unknown): IssueReviewer[] {
  const list = Array.isArray(body) ? body : (body as { data?: IssueReviewer[] } | null)?.data;
  return list ?? [];
}
