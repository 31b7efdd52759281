import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';

import { type AuthedUser } from './authed-user';
import { userQueryKey } from './user-query-key';

const keyOfUser = () => userQueryKey.GET_USER_BY_ID(authStateRepository.getUserId() ?? '');

/** The record that `useAuthedUser` gives, for code outside the screens. */
export const getAuthedUser = () => queryClient.getQueryData<AuthedUser>(keyOfUser());

/** Lets all screens know what the server has accepted. */
export function changeAuthedUser(change: Partial<AuthedUser>): void {
  queryClient.setQueryData<AuthedUser>(keyOfUser(), (user) => user && { ...user, ...change });
}

/** Reads the record again. Screens keep the one that they have until then. */
export const refetchAuthedUser = () => queryClient.invalidateQueries({ queryKey: keyOfUser() });
